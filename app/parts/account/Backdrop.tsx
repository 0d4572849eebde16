import { StyleSheet } from 'react-native';
import { CustomImage } from '#/components';

/** The blurred picture behind the signed-in user. It is larger than its card, since the blur fades out at the edges. */
export const Backdrop = () => (
  <CustomImage source={require('#/assets/img/home_bg.svg')} resizeMode="cover" blurRadius={25} style={styles.picture} />
);

const styles = StyleSheet.create({
  picture: { position: 'absolute', top: -40, right: -40, bottom: -40, left: -40 },
});
