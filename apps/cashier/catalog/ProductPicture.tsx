import { Image, type ImageStyle, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Gradient } from '../kit/Gradient';
import type { TileKind } from '../kit/phone/gridLayout';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { CatalogProduct } from './catalogProduct';

/** The food on a ground of its own tint; in dark schemes all share one. */
export function ProductPicture(props: {
  product: CatalogProduct;
  kind: TileKind;
  /** It stands on the ground as it is: nothing of it is cropped. */
  cutOut: boolean;
  style?: StyleProp<ViewStyle>;
}) {
  const theme = useThemeOnly();
  const { a, b, imageThumbUrl, imageUrl } = props.product;
  const uri = imageThumbUrl ?? imageUrl;
  return (
    <View style={[styles.ground, { backgroundColor: theme.pictureBg }, props.style]}>
      {!theme.dark && <Gradient colors={[a, b]} direction="steep" style={StyleSheet.absoluteFill} />}
      {uri && (
        <Image
          source={{ uri }}
          resizeMode={props.cutOut && props.kind === 'card' ? 'contain' : 'cover'}
          style={[styles.picture, props.cutOut && CUT_OUT[props.kind]]}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  ground: { flexShrink: 0, overflow: 'hidden' },
  picture: { position: 'absolute', top: 0, bottom: 0, left: 0, right: 0 },
});

/** Drawn as large as its place allows: there is air around the food already. */
const CUT_OUT: Record<TileKind, ImageStyle> = {
  tall: { top: 3, bottom: 3 },
  low: {},
  card: { top: -12, bottom: -12 },
};
