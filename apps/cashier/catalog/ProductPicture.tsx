import { type ImageStyle, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Box } from '../kit/Box';
import { fixedStyle } from '../kit/fixedStyle';
import { Gradient } from '../kit/Gradient';
import { I } from '../kit/icons/I';
import { Photo } from '../kit/Photo';
import type { PictureKind } from '../kit/phone/gridLayout';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { CatalogProduct } from './catalogProduct';
import { pickCategoryIcon } from './pickCategoryIcon';

/** The food on a ground of its own tint; in dark schemes all share one. Without a photo, the sign of its category. */
export function ProductPicture(props: {
  product: CatalogProduct;
  category?: string;
  kind: PictureKind;
  /** It stands on the ground as it is: nothing of it is cropped. */
  cutOut: boolean;
  style?: StyleProp<ViewStyle>;
}) {
  const theme = useThemeOnly();
  const { a, b, imageThumbUrl, imageUrl } = props.product;
  const uri = imageThumbUrl ?? imageUrl;
  if (!uri) {
    const Icon = I[pickCategoryIcon(props.category ?? '')];
    return (
      <Box style={[styles.ground, props.style]}>
        <Box
          style={[
            styles.sign,
            props.kind !== 'low' && styles.inset,
            fixedStyle({ backgroundColor: theme.frameBg }),
          ]}
        >
          <Icon size={ICON_SIZE[props.kind]} color={theme.textMuted} strokeWidth={1.5} />
        </Box>
      </Box>
    );
  }
  return (
    <View style={[styles.ground, fixedStyle({ backgroundColor: theme.pictureBg }), props.style]}>
      {!theme.dark && <Gradient colors={[a, b]} direction="steep" style={StyleSheet.absoluteFill} />}
      <Photo
        uri={uri}
        fit={props.cutOut && (props.kind === 'card' || props.kind === 'slim') ? 'contain' : 'cover'}
        style={[styles.picture, props.cutOut && CUT_OUT[props.kind]]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  ground: { flexShrink: 0, overflow: 'hidden' },
  sign: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  /** On its own tray the tile would lose its shape. */
  inset: { margin: 8, borderRadius: 10 },
  picture: { position: 'absolute', top: 0, bottom: 0, left: 0, right: 0 },
});

/** Drawn as large as its place allows: there is air around the food already. */
const CUT_OUT: Record<PictureKind, ImageStyle> = {
  tall: { top: 3, bottom: 3 },
  low: {},
  card: { top: -12, bottom: -12 },
  slim: { top: -8, bottom: -8 },
};

const ICON_SIZE: Record<PictureKind, number> = { tall: 32, low: 22, card: 36, slim: 32 };
