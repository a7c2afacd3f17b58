/*
 * Draws a product's tile in the shape that its kind asks for. Price, stock and fact arrive ready
 * from the caller, while the counts in the cart are read here, so adding a product needn't redraw
 * the whole grid. The stock is turned into a text first, and that text then decides the rest:
 * whether the fact may show, how the price row wraps and which colour is used. SHAPES holds the
 * measures of each kind, and the styles above it hold what the kinds share.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useCartQty, useSentQty } from '../../cart/cartQty';
import type { CatalogProduct } from '../../catalog/catalogProduct';
import { ProductPicture } from '../../catalog/ProductPicture';
import { priceRate } from '../../catalog/priceRate';
import { useT } from '../../i18n/I18nProvider';
import { Box } from '../../kit/Box';
import { fixedStyle } from '../../kit/fixedStyle';
import { fmtIDR } from '../../kit/format/money';
import type { TileKind } from '../../kit/phone/gridLayout';
import { RowPress } from '../../kit/RowPress';
import { cutAfter } from '../../kit/text/cutAfter';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { getTillKind } from '../../order/tillKind';
import { type TileStock, tileStockText } from './tileStock';

/** Redraws alone: when its own product, its stock or its count in the drafts changes. */
export const ProductCard = memo(function ProductCard(
  props: TileStock & {
    product: CatalogProduct;
    category?: string;
    /**
     * For the whole product, already chosen for the current order. A rate by weight or measure is
     * derived from it below.
     */
    price: number;
    /** Its picture has no background of its own. */
    cutOut: boolean;
    kind: TileKind;
    /** The price is asked for, or stands on the shelf. */
    hidesPrice: boolean;
    /** Stands beside the price as long as the stock has nothing to say. */
    fact: string;
    /**
     * Both handlers get the product back, so the grid can pass the same two functions to all its
     * tiles and the memo holds.
     */
    onPress: (product: CatalogProduct) => void;
    onLongPress: (product: CatalogProduct) => void;
  },
) {
  const t = useT();
  const theme = useThemeOnly();
  const { product, price, kind, off } = props;
  // These kinds have no picture style in SHAPES. The check also narrows the type of kind, which is
  // why the picture's style is read from SHAPES[kind] and not from shape.
  const hasPicture = kind !== 'name' && kind !== 'lowName' && kind !== 'line';
  // These kinds leave too little width for price and stock side by side, so they go one above the
  // other.
  const isStacked = kind === 'tall' || kind === 'slim';
  const count = useCartQty(product.id);
  // A hook has to run on every draw, so a product that isn't held changes the id that is asked
  // for, not whether the hook is called.
  const sent = useSentQty(props.held ? product.id : '');
  // Empty when the stock has nothing to say. The fact may show only then.
  const stockText = tileStockText(t, props, sent);
  // Calm text is muted and lighter in weight. Otherwise the text is bold, rose if the product is
  // off and gold if it can still be sold. Anything that concerns online is never calm, even with
  // plenty left.
  const isCalm = (props.isPlenty || props.isUncounted) && !props.online;
  const shape = SHAPES[kind];
  const dimmed = off && styles.dimmed;
  const pale = off && fixedStyle({ color: theme.textMuted });
  // Where there is a rate, its price and unit replace the plain price, both on the tile and in the
  // spoken label.
  const rate = priceRate(product, price);
  // Takes the place of the currency symbol and wins over the rule below. Without it, a unit of
  // "100 g" has 5 characters and blanks the symbol, while "kg" has 2 and leaves the symbol to
  // Rupiah.
  const from = product.priceIsMinimum && getTillKind().hasPeople ? t('tiles.from') : undefined;
  // There is room for "Rp" or for "100 g", and only the latter can't be guessed.
  const symbol = from ?? (rate && rate.per.length > 2 ? '' : undefined);

  // The label joins name, price, stock or fact, and the count in the order. Parts that are empty
  // or false are filtered out first, so no stray commas are read. The count badge comes last: in
  // low and line tiles it takes its own place in the row, over a picture it sits in the upper
  // corner, and otherwise in the lower one.
  return (
    <RowPress
      about={product.id}
      label={[
        product.name,
        rate ? `${fmtIDR(rate.price)}/${rate.per}` : fmtIDR(price),
        stockText || props.fact,
        count > 0 && t('till.inOrderTpl', { n: count }),
      ]
        .filter(Boolean)
        .join(', ')}
      onPress={() => props.onPress(product)}
      onLongPress={() => props.onLongPress(product)}
      shrinks
      style={[
        styles.tile,
        shape.tile,
        fixedStyle({ backgroundColor: theme.surface, boxShadow: theme.liftShadow }),
      ]}
    >
      {hasPicture && (
        <ProductPicture
          product={product}
          category={props.category}
          kind={kind}
          cutOut={props.cutOut}
          style={[SHAPES[kind].picture, dimmed]}
        />
      )}
      <Box style={shape.texts}>
        <Text
          numberOfLines={cutAfter(kind === 'tall' ? 3 : 2, product.name, LETTERS)}
          style={[shape.name, pale]}
        >
          {product.name}
        </Text>
        <Box
          style={[
            isStacked ? styles.priceBelow : styles.priceRow,
            !isStacked && stockText !== '' && styles.wraps,
            !hasPicture && kind !== 'line' && count > 0 && styles.besideCount,
          ]}
        >
          {!props.hidesPrice && (
            <Rupiah
              amount={rate?.price ?? price}
              per={rate?.per}
              symbol={symbol}
              uncut
              style={[shape.price, styles.whole, pale]}
            />
          )}
          {stockText === '' && props.fact !== '' && (
            <Text numberOfLines={1} style={[styles.fact, fixedStyle({ color: theme.textMuted })]}>
              {props.fact}
            </Text>
          )}
          {stockText !== '' && (
            <Text
              numberOfLines={kind === 'tall' ? 2 : 1}
              style={[
                isCalm ? styles.fact : styles.left,
                fixedStyle({
                  color: isCalm ? theme.textMuted : off ? theme.tonesRose.fg : theme.tonesGold.fg,
                }),
              ]}
            >
              {stockText}
            </Text>
          )}
        </Box>
      </Box>
      {count > 0 && (
        <Box
          style={[
            styles.count,
            kind !== 'low' && kind !== 'line' && (hasPicture ? styles.corner : styles.lowerCorner),
            fixedStyle({ backgroundColor: theme.brand }),
          ]}
        >
          <Text style={[styles.countText, fixedStyle({ color: theme.onBrand })]}>{count}</Text>
        </Box>
      )}
    </RowPress>
  );
});

/** That have room beside a picture, also as large as they get. */
const LETTERS = 9;

/**
 * A tile without a picture has its badge beside the price, so besideCount keeps that free. The
 * badge is at least 28 wide and 8 from the edge, thus reaching 36 inwards. In a name tile the text
 * ends at 14 + 30 = 44, which leaves 8 between them. Counts that make the badge wider use up that
 * room.
 */
const styles = StyleSheet.create({
  tile: { flexDirection: 'row', borderRadius: 16, overflow: 'hidden' },
  dimmed: { opacity: 0.55 },
  priceRow: { flexDirection: 'row', alignItems: 'baseline', gap: 10, marginTop: 'auto' },
  /** What is left is read whole, if need be below the price. */
  wraps: { flexWrap: 'wrap', rowGap: 0 },
  /** What is left stands above it. */
  priceBelow: { flexDirection: 'column-reverse', marginTop: 'auto' },
  besideCount: { paddingRight: 30 },
  /** A cut price is a wrong one: what stands beside it gives way. */
  whole: { flexShrink: 0, maxWidth: '100%' },
  fact: { flexShrink: 1, fontSize: 13, lineHeight: 18, fontWeight: '500' },
  left: { flexShrink: 1, fontSize: 13, lineHeight: 16, fontWeight: '700' },
  count: { minWidth: 28, height: 28, borderRadius: 14, paddingHorizontal: 8, justifyContent: 'center' },
  corner: { position: 'absolute', top: 8, left: 8 },
  lowerCorner: { position: 'absolute', right: 8, bottom: 8 },
  countText: { fontSize: 15, lineHeight: 20, fontWeight: '700', textAlign: 'center' },
});

/**
 * The heights have to agree with TILE_HEIGHT, from which ProductGrid computes its fixed rows, or
 * tiles would overlap or leave holes. They also limit the text: a tall tile has 140 - 22 = 118
 * inside its padding, enough for three lines of name (57), one of price (18) and two of bold stock
 * text (32), 107 in all. The minWidth of 0 lets a long name shrink and be cut instead of pushing
 * its neighbours out.
 */
const SHAPES = {
  tall: StyleSheet.create({
    tile: { height: 140 },
    picture: { width: 100 },
    texts: { flex: 1, minWidth: 0, paddingVertical: 11, paddingRight: 10, paddingLeft: 12 },
    name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
    price: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  }),
  low: StyleSheet.create({
    tile: { height: 72, alignItems: 'center', paddingLeft: 8, paddingRight: 12 },
    picture: { width: 56, height: 56, borderRadius: 11 },
    texts: { flex: 1, minWidth: 0, paddingLeft: 12, paddingRight: 4 },
    name: { fontSize: 14, lineHeight: 17, fontWeight: '600' },
    price: { fontSize: 13.5, lineHeight: 18, fontWeight: '600' },
  }),
  line: StyleSheet.create({
    tile: { height: 72, alignItems: 'center', paddingLeft: 14, paddingRight: 12 },
    texts: { flex: 1, minWidth: 0, paddingRight: 8 },
    name: { fontSize: 15, lineHeight: 18, fontWeight: '600' },
    price: { fontSize: 14, lineHeight: 19, fontWeight: '600' },
  }),
  card: StyleSheet.create({
    tile: { height: 196, flexDirection: 'column' },
    picture: { height: 112 },
    texts: { flex: 1, paddingTop: 8, paddingHorizontal: 12, paddingBottom: 9 },
    name: { fontSize: 15, lineHeight: 18, fontWeight: '600' },
    price: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  }),
  slim: StyleSheet.create({
    tile: { height: 204, flexDirection: 'column' },
    picture: { height: 102 },
    texts: { flex: 1, paddingTop: 8, paddingHorizontal: 10, paddingBottom: 8 },
    name: { fontSize: 14, lineHeight: 17, fontWeight: '600' },
    price: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  }),
  name: StyleSheet.create({
    tile: { height: 92 },
    texts: { flex: 1, minWidth: 0, paddingVertical: 11, paddingHorizontal: 14 },
    name: { fontSize: 17, lineHeight: 21, fontWeight: '700' },
    price: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  }),
  lowName: StyleSheet.create({
    tile: { height: 88 },
    texts: { flex: 1, minWidth: 0, paddingVertical: 10, paddingHorizontal: 12 },
    name: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
    price: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  }),
};
