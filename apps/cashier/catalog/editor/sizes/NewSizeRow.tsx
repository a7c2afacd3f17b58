import { StyleSheet, View } from 'react-native';
import { fmtQty } from '../../../kit/format/quantity';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useEditorText } from '../useEditorText';
import type { SizeRow } from './sizeRows';

const MOST = 9_999_999;

/** One size that is yet to be made: what it costs, and how many there are. */
export function NewSizeRow(props: {
  row: SizeRow;
  at: number;
  isLocked: boolean;
  mayCount: boolean;
  mayPrice: boolean;
  /** What it takes over, as long as nobody says otherwise. */
  there?: number | undefined;
  onChange: (part: Partial<SizeRow>) => void;
  onRemove: () => void;
}) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const { row, at, isLocked } = props;
  const stock = t('variantStock.stockNow');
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
        <View style={styles.line}>
          <Text style={[styles.caption, { color: theme.textSub }]}>{stock}</Text>
          <PadAmountTile
            mode="count"
            max={MOST}
            zeroOk
            title={`${stock} · ${row.label}`}
            value={row.stockText}
            onChange={(stockText) => props.onChange({ stockText })}
            placeholder={props.there === undefined ? '—' : fmtQty(props.there)}
            disabled={isLocked}
            style={styles.field}
            testID={`gen-size-stock-${at}`}
          />
          <View style={styles.remove} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { gap: 8, paddingVertical: 10, borderTopWidth: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  label: { flex: 1, fontSize: 16, lineHeight: 21, fontWeight: '600' },
  caption: { flex: 1, fontSize: 14, lineHeight: 18 },
  field: { width: 148 },
  remove: { width: 44, height: 44, marginRight: -8, alignItems: 'center', justifyContent: 'center' },
});
