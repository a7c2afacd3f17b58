/*
 * Draws the lines of the sheet where sizes are made: one for a new size, with price and perhaps
 * stock, and one for what is sold without a size and keeps its price. Both use the same stock
 * line. Nothing is stored here: what is entered goes up as text through the callbacks and comes
 * back in the props, so the sheet alone decides what is sent.
 */
import { StyleSheet, View } from 'react-native';
import { fmtIDR } from '../../../kit/format/money';
import { fmtQty } from '../../../kit/format/quantity';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { weighedUnitOf } from '../../../order/weighedUnitOf';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { weighPriceCheckLine } from '../weigh/weighPriceCheckLine';
import type { SizeRow } from './sizeRows';

/**
 * The highest count that the stock pad is told to accept. The price pad gets no limit from here.
 */
const MOST = 9_999_999;

/** One size that is yet to be made: what it costs, and how many there are. */
export function NewSizeRow(props: {
  row: SizeRow;
  /**
   * The place in the list, which serves the test ids. The sheet finds the row to change by the
   * object itself.
   */
  at: number;
  /**
   * True while a request runs and after one that got no answer, so that the row can't drift from
   * what was sent.
   */
  isLocked: boolean;
  /**
   * Without it the stock line is missing altogether, whereas without `mayPrice` the price can
   * still be read but not changed.
   */
  mayCount: boolean;
  mayPrice: boolean;
  /** What it takes over, as long as nobody says otherwise. */
  there?: number | undefined;
  /**
   * Gets just the field that changed; the sheet lays it over the rest of the row.
   */
  onChange: (part: Partial<SizeRow>) => void;
  onRemove: () => void;
}) {
  const t = useEditorText();
  const theme = useThemeOnly();
  // Read for the unit the item is weighed in, which the line beside the typed price depends on.
  const { item } = useOpenItem();
  const { row, at, isLocked } = props;
  return (
    <View testID={`gen-size-row-${at}`} style={[styles.row, { borderColor: theme.rowRule }]}>
      <View style={styles.line}>
        <Text numberOfLines={2} style={styles.label}>
          {row.label}
        </Text>
        <PadAmountTile
          title={t('catalogItemEditor.generateSizes.rowPriceTpl', { size: row.label })}
          value={row.priceText}
          onChange={(priceText) => props.onChange({ priceText })}
          liveLine={(digits) => weighPriceCheckLine(t, Number(digits), weighedUnitOf(item))}
          disabled={isLocked || !props.mayPrice}
          fontSize={16}
          style={styles.field}
          testID={`gen-size-price-${at}`}
        />
        <Press
          label={t('phone.itemEditor.sizes.removeRow', { size: row.label })}
          disabled={isLocked}
          onPress={props.onRemove}
          style={styles.remove}
        >
          <I.X size={18} color={theme.textSub} />
        </Press>
      </View>
      {props.mayCount && (
        <StockLine
          size={row.label}
          value={row.stockText}
          there={props.there}
          isLocked={isLocked}
          onChange={(stockText) => props.onChange({ stockText })}
          testID={`gen-size-stock-${at}`}
        />
      )}
    </View>
  );
}

/** What is sold today without a size, and stays beside the new ones. */
export function KeptSizeRow(props: {
  price: number;
  isLocked: boolean;
  stockText: string;
  /** Missing where nobody has counted it. */
  there: number | undefined;
  onStock: (text: string) => void;
}) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const name = t('variantPicker.defaultLabel');
  // Whether stock can be entered hangs on `there` alone. A known count of 0 still shows the line,
  // hence the comparison with undefined and not a plain truth test.
  return (
    <View testID="gen-size-kept" style={[styles.row, { borderColor: theme.rowRule }]}>
      <Text style={styles.label}>{name}</Text>
      <SubText style={styles.caption}>
        {t('catalogItemEditor.generateSizes.keptTpl', { price: fmtIDR(props.price) })}
      </SubText>
      {props.there !== undefined && (
        <StockLine
          size={name}
          value={props.stockText}
          there={props.there}
          isLocked={props.isLocked}
          onChange={props.onStock}
        />
      )}
    </View>
  );
}

/**
 * `value` is what somebody entered, `there` merely what is expected. With an empty `value` and 12
 * there, 12 appears as the placeholder and nothing has been entered; with no known number it is a
 * dash.
 */
function StockLine(props: {
  size: string;
  value: string;
  there: number | undefined;
  isLocked: boolean;
  onChange: (text: string) => void;
  testID?: string;
}) {
  const t = useEditorText();
  const stock = t('variantStock.stockNow');
  return (
    <View style={styles.line}>
      <SubText style={styles.caption}>{stock}</SubText>
      <PadAmountTile
        mode="count"
        max={MOST}
        zeroOk
        title={`${stock} · ${props.size}`}
        value={props.value}
        onChange={props.onChange}
        placeholder={props.there === undefined ? '—' : fmtQty(props.there)}
        disabled={props.isLocked}
        style={styles.field}
        testID={props.testID}
      />
      <View style={styles.remove} />
    </View>
  );
}

/**
 * The stock line ends in an empty view with the `remove` style. Together with the fixed width of
 * `field` that keeps the stock tile right under the price tile, so a change to either width must
 * hold for both lines.
 */
const styles = StyleSheet.create({
  row: { gap: 8, paddingVertical: 10, borderTopWidth: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  label: { flex: 1, fontSize: 16, lineHeight: 21, fontWeight: '600' },
  caption: { flex: 1, fontSize: 14, lineHeight: 18 },
  field: { width: 148 },
  remove: { width: 44, height: 44, marginRight: -8, alignItems: 'center', justifyContent: 'center' },
});
