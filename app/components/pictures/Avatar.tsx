import { type ImageStyle, type StyleProp, StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { getApiPrefix } from '#/net/prefix';
import { CustomImage } from './CustomImage';

const STORED = 'cloud/file_access';

/** The address of a user's picture, which is stored as a path of the school's file service or as a whole address. */
export function getAvatarSource(path?: string) {
  if (!path) return undefined;
  if (!path.includes(STORED)) return { uri: path };
  const inside = path.replace(/^\//, '');
  return inside.startsWith(STORED) ? { uri: `${getApiPrefix('baseApi_out')}${inside}` } : undefined;
}

/** The picture of somebody who is known by the id that courses use. */
export const getCourseAvatarUrl = (userId: string) => `${getApiPrefix('baseApi_out')}cloud/file/avatar/${userId}`;

type AvatarProps = {
  avatar?: string;
  /** "reload" asks the server each time, since a new picture takes the address of the old one */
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
