import { Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { CatalogProduct } from '../catalog/catalogProduct';
import { Gradient } from '../kit/Gradient';
import { useThemeOnly } from '../kit/theme/useTheme';

/** The food on a ground of its own tint; in dark schemes all share one. */
export function ProductPicture(props: {
  product: CatalogProduct;
  /** Keeps some air around a picture that was cut out. */
  inset: boolean;
  style?: StyleProp<ViewStyle>;
}) {
  const theme = useThemeOnly();
  const { a, b, imageThumbUrl, imageUrl } = props.product;
  const uri = imageThumbUrl ?? imageUrl;
  return (
    <View style={[styles.ground, { backgroundColor: theme.pictureBg }, props.style]}>
      {!theme.dark && <Gradient colors={[a, b]} direction="steep" style={StyleSheet.absoluteFill} />}
      {uri && (
        <Image source={{ uri }} resizeMode="cover" style={[styles.picture, props.inset && styles.inset]} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  ground: { flexShrink: 0, overflow: 'hidden' },
  picture: { position: 'absolute', top: 0, bottom: 0, left: 0, right: 0 },
  inset: { top: 3, bottom: 3 },
});
