import { type ImageStyle, type StyleProp, StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { getApiPrefix } from '#/net/prefix';
import { CustomImage } from './CustomImage';

const FILE_SERVICE_PATH = 'cloud/file_access';

/** The URL of a user's avatar, which is stored as a path on the file server or as a whole URL. */
export function getAvatarSource(path?: string) {
  if (!path) return undefined;
  if (!path.includes(FILE_SERVICE_PATH)) return { uri: path };
  const relativePath = path.replace(/^\//, '');
  return relativePath.startsWith(FILE_SERVICE_PATH)
    ? { uri: `${getApiPrefix('baseApi_out')}${relativePath}` }
    : undefined;
}

/** The URL of a user's avatar, by the user id that courses have. */
export const getCourseAvatarUrl = (userId: string) => `${getApiPrefix('baseApi_out')}cloud/file/avatar/${userId}`;

type AvatarProps = {
  avatar?: string;
  /** "reload" skips the cache, since a new picture has the URL of the old one */
  cache?: 'reload' | 'default';
  style?: StyleProp<ImageStyle>;
};

export const Avatar = ({ avatar = '', cache = 'reload', style }: AvatarProps) => (
  <View style={[styles.frame, style]}>
    <CustomImage
      source={getAvatarSource(avatar)}
      defaultSource={require('#/assets/img/user/default.svg')}
      cachePolicy={cache === 'reload' ? 'none' : 'disk'}
      resizeMode="cover"
      style={styles.picture}
    />
  </View>
);

const styles = StyleSheet.create({
  frame: {
    width: sizes.AvatarIcon,
    height: sizes.AvatarIcon,
    borderWidth: 1,
    borderRadius: sizes.AvatarIcon,
    borderColor: colors.GRAY,
    overflow: 'hidden',
  },
  picture: { width: '100%', height: '100%' },
});
