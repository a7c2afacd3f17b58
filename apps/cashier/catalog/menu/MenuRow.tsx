/*
 * Draws one item of the menu list, and the headings over the table. From the item it derives a
 * product, a price and a status, and from these the texts, which go into cells of their own in a
 * table and are joined into a second line elsewhere. Headings and cells share their width styles,
 * so that they stay aligned. The row keeps no state: what is open, sold here or visible to this
 * person comes in as props, and a tap hands the item back.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { OutletCommission } from '@meradin/wire/service/commission';
import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { dateNow } from '../../api/http/serverClock';
import { useLocale } from '../../i18n/I18nProvider';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { catalogProduct } from '../catalogProduct';
import { itemStatus, sizesOf } from '../editor/itemDraft';
import { useEditorText } from '../editor/useEditorText';
import { ProductPicture } from '../ProductPicture';
import { priceRate } from '../priceRate';
import { itemCommission } from './itemCommission';
import { serviceRowLine } from './serviceRowLine';

/**
 * The whole step from one row to the next, with the gap in it: 68 less 4 leaves 64 for the card.
 * MenuList reckons its scroll offsets with this number, so a row must not grow with its text;
 * hence the line limits below.
 */
export const ROW_HEIGHT = 68;
const GAP = 4;

/** The names of what stands in a row of the table. */
export function MenuColumns({ withMargins }: { withMargins: boolean }) {
  const t = useEditorText();
  const label = (key: string, style: object) => (
    <MutedText numberOfLines={1} style={[styles.column, style]}>
      {t(`menuManager.col.${key}`)}
    </MutedText>
  );
  return (
    <View style={styles.columns}>
      {label('item', styles.nameColumn)}
      {label('category', styles.category)}
      {label('variants', styles.sizes)}
      {label('sellable', styles.status)}
      {withMargins && label('margin', styles.margin)}
      {label('price', styles.price)}
    </View>
  );
}

/** A table's row where there is room, else two lines. */
export const MenuRow = memo(function MenuRow(props: {
  item: CatalogItem;
  category: string;
  isTable: boolean;
  /**
   * Undefined where there is no margin column; the cell is then left out.
   */
  margin: string | undefined;
  /** Of a service outlet, for whoever may see it. */
  commission: OutletCommission | null;
  /** At the outlet of this till. */
  isSoldHere: boolean;
  isOpen: boolean;
  /**
   * Gets the item, so that the list can pass the same function to all rows and the memo isn't
   * defeated by a new closure for each.
   */
  onPress: (item: CatalogItem) => void;
}) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { item, category, isTable, isSoldHere } = props;
  const product = useMemo(() => catalogProduct(item, locale, dateNow()), [item, locale]);
  const sizes = sizesOf(item);
  const status = itemStatus(item);
  // Off means that it can't be sold here for a lasting reason: not sellable, archived, or not for
  // this outlet. Such a row is dimmed, and a temporary stop no longer counts for it.
  const isOff = status === 'nonaktif' || item.archived_at !== undefined || !isSoldHere;
  const sizeText = sizes.length > 0 ? t('menuManager.row.sizesTpl', { n: sizes.length }) : '';
  // Without sizes the minimum would be Infinity, hence the 0, which makes the next line fall back
  // on the product's own price. With sizes at 32,000 and 45,000 the row shows 32,000.
  const cheapest = sizes.length > 0 ? Math.min(...sizes.map(({ unit_price_minor }) => unit_price_minor)) : 0;
  const price = cheapest || product.price;
  // Where there is a rate, its price and its unit replace the plain price, both on screen and in
  // the spoken label.
  const rate = priceRate(product, price);
  const isOut = !isOff && product.tempOutUntil !== undefined;
  const statusText = t(statusKey(item, status, isOut, isSoldHere));
  // The normal case needs no mention in the second line. In the table its cell is filled all the
  // same, but in a muted colour.
  const isUsual = status === 'aktif' && !isOff && !isOut;
  // Null without a commission, and dropped from the text by the filters that follow.
  const earns = props.commission && itemCommission(item, props.commission, t);
  // Empty for an item with neither a service line nor a commission. That decides below whether a
  // table row gets a second line, and whether the name may take two.
  const work = [serviceRowLine(item, t), earns].filter(Boolean).join(', ');
  const facts = [work, sizeText, !isUsual && statusText].filter(Boolean).join(' · ');
  // The spoken label always has the full text with the category, even where the second line on
  // screen leaves some of it out.
  const about = [category, facts].filter(Boolean).join(' · ');
  const per = rate ? `/${rate.per}` : '';
  const muted = { color: theme.textMuted };
  return (
    <View style={styles.place}>
      <Press
        label={[product.name, about, `${fmtIDR(rate?.price ?? price)}${per}`].join(', ')}
        selected={props.isOpen}
        onPress={() => props.onPress(item)}
        style={[
          styles.row,
          { backgroundColor: theme.surface, borderColor: props.isOpen ? theme.chosen : theme.surface },
        ]}
      >
        <ProductPicture
          product={product}
          category={category}
          kind="low"
          cutOut={item.image_ground !== undefined}
          style={[styles.picture, isOff && styles.dimmed]}
        />
        <View style={styles.name}>
          <Text numberOfLines={isTable && !work ? 2 : 1} style={[styles.nameText, isOff && muted]}>
            {product.name || t('menuManager.unnamed')}
          </Text>
          {(!isTable || work !== '') && (
            <Text numberOfLines={2} style={[styles.second, muted]}>
              {/* Time and commission leave no room for more. */}
              {isTable ? work : work ? facts : about}
            </Text>
          )}
        </View>
        {isTable && (
          <>
            <Text numberOfLines={2} style={[styles.cell, styles.category]}>
              {category}
            </Text>
            <Text style={[styles.cell, styles.sizes]}>{sizes.length || ''}</Text>
            <Text style={[styles.cell, styles.status, isUsual ? muted : styles.strong]}>{statusText}</Text>
          </>
        )}
        {props.margin && <Text style={[styles.cell, styles.margin]}>{props.margin}</Text>}
        <Text
          style={[styles.amount, isTable && styles.price, isOff && muted]}
        >{`${fmtNum(rate?.price ?? price)}${per}`}</Text>
      </Press>
    </View>
  );
});

/**
 * Chooses one text where several could apply, from the most lasting reason to the most passing
 * one.
 */
function statusKey(
  item: CatalogItem,
  status: keyof typeof PM_STATUS,
  isOut: boolean,
  isSoldHere: boolean,
): string {
  if (item.archived_at) return 'menuManager.row.archived';
  // An item that is sold nowhere keeps that wording; this one is for items that are sellable, but
  // not at this outlet.
  if (status !== 'nonaktif' && !isSoldHere) return 'menuManager.row.notSoldHere';
  return isOut ? 'till.soldOut' : PM_STATUS[status];
}

/**
 * The keys are also the type of a status, so a value added to itemStatus has to get its text here
 * before the call above compiles.
 */
const PM_STATUS = {
  aktif: 'menuManager.row.active',
  jadwal: 'menuManager.row.scheduled',
  nonaktif: 'menuManager.row.notSellable',
};

/**
 * The headings lie outside the list's padding and the card, so their own padding makes up for
 * both. On the left 16 + 1.5 + 8 comes to about 26, on the right 16 + 1.5 + 16 to about 33.
 * Whoever changes the padding of the card or of the list has to change these too.
 */
const styles = StyleSheet.create({
  columns: {
    flexDirection: 'row',
    gap: 12,
    paddingLeft: 26,
    paddingRight: 33,
    paddingBottom: 6,
  },
  column: { fontSize: 12.5, lineHeight: 16, fontWeight: '600' },
  nameColumn: { flex: 1 },
  place: { height: ROW_HEIGHT, paddingBottom: GAP },
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 8,
    paddingRight: 16,
    borderWidth: 1.5,
    borderRadius: 16,
  },
  picture: { width: 46, height: 46, borderRadius: 11 },
  dimmed: { opacity: 0.5 },
  name: { flex: 1, minWidth: 0, gap: 1 },
  nameText: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  second: { fontSize: 13, lineHeight: 17 },
  cell: { fontSize: 14, lineHeight: 18 },
  category: { width: 150 },
  sizes: { width: 70, textAlign: 'right' },
  status: { width: 120, paddingLeft: 16 },
  strong: { fontWeight: '600' },
  margin: { width: 70, textAlign: 'right', fontVariant: ['tabular-nums'] },
  price: { width: 112, textAlign: 'right' },
  amount: { fontSize: 15, lineHeight: 19, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
