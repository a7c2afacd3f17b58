import { roundQuantity } from '@meradin/domain/stock/stockSnapshot';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { groupThousands } from '../kit/format/quantity';
import { Press } from '../kit/Press';
import { AmountText } from '../kit/pad/AmountText';
import { padMoney } from '../kit/pad/padValue';
import { Text } from '../kit/text/Text';
import type { ToneGroup } from '../kit/theme/cashierTheme';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { PadField } from './StockPad';
import { entryQuantity, quantityAfter, type StockEntry } from './stockDraft';
import type { StockRow, StockSize } from './stockRows';
import { stockText } from './stockTexts';

/** What is typed, and beside it what that means: a difference, a price, what is left. */
export function StockReadouts(props: {
  row: StockRow;
  size: StockSize;
  entry: StockEntry;
  active: PadField;
  onField: (field: PadField) => void;
}) {
  const t = useT();
  const { row, size, entry, active } = props;
  const { intent, unit } = entry;
  const unitLabel = unit.label || t('stock.pieces');
  const text = (quantity: number) => stockText(t, quantity, row.unit);
  const after = quantityAfter(entry, size.quantity);
  return (
    <View style={styles.row}>
      <Readout
        label={t(`stock.typed.${intent}`)}
        value={`${groupThousands(entry.text) || '0'} ${unitLabel}`}
        isEmpty={entry.text === ''}
        active={active === 'quantity'}
        onPress={() => props.onField('quantity')}
      />
      {intent === 'in' ? (
        <Readout
          label={t('stock.priceTpl', { unit: unitLabel })}
          value={entry.price ? fmtIDR(padMoney(entry.price)) : 'Rp –'}
          isEmpty={entry.price === ''}
          active={active === 'price'}
          onPress={() => props.onField('price')}
        />
      ) : intent === 'count' ? (
        <Difference row={row} size={size} counted={entryQuantity(entry)} />
      ) : (
        <Result label={t('stock.leftAfter')} value={text(after ?? size.quantity)} />
      )}
    </View>
  );
}

/** Whoever counts learns at once whether it is right, and looks again while still at the shelf. */
function Difference({ row, size, counted }: { row: StockRow; size: StockSize; counted: number | null }) {
  const t = useT();
  const theme = useThemeOnly();
  if (size.neverCounted) return <Result label={t('stock.class.uncounted')} value="–" />;
  const label = t('stock.bookedTpl', { quantity: stockText(t, size.quantity, row.unit) });
  if (counted === null) return <Result label={label} value="–" />;
  const difference = roundQuantity(counted - size.quantity);
  if (difference === 0) return <Result label={label} value={t('stock.matches')} tone={theme.tonesGreen} />;
  const quantity = stockText(t, Math.abs(difference), row.unit);
  return (
    <Result
      label={label}
      value={t(difference > 0 ? 'stock.moreTpl' : 'stock.fewerTpl', { quantity })}
      tone={difference > 0 ? theme.tonesGold : theme.tonesRose}
    />
  );
}

function Readout(props: {
  label: string;
  value: string;
  isEmpty: boolean;
  active: boolean;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  return (
    <Press
      label={`${props.label}, ${props.value}`}
      selected={props.active}
      onPress={props.onPress}
      style={[
        styles.tile,
        { backgroundColor: props.active ? theme.surface : theme.chip },
        { borderColor: props.active ? theme.activeAccent : theme.chip },
      ]}
    >
      <Text numberOfLines={1} style={[styles.label, { color: theme.textSub }]}>
        {props.label}
      </Text>
      <AmountText size={30} style={props.isEmpty && { color: theme.textMuted }}>
        {props.value}
      </AmountText>
    </Press>
  );
}

function Result({ label, value, tone }: { label: string; value: string; tone?: ToneGroup }) {
  const theme = useThemeOnly();
  const background = tone?.bg ?? theme.chip;
  const ink = tone && { color: tone.fg };
  return (
    <View
      role="status"
      aria-label={`${label}, ${value}`}
      style={[styles.tile, { backgroundColor: background, borderColor: background }]}
    >
      <Text numberOfLines={1} style={[styles.label, ink ?? { color: theme.textSub }]}>
        {label}
      </Text>
      <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.result, ink]}>
        {value}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  tile: {
    flex: 1,
    minWidth: 0,
    minHeight: 84,
    justifyContent: 'space-between',
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderWidth: 2,
    borderRadius: 16,
  },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  result: { fontSize: 22, lineHeight: 34, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
