import { roundQuantity } from '@meradin/domain/stock/stockSnapshot';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { padMoney } from '../kit/pad/padValue';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { BothFields } from './dualUnit/BothFields';
import { Readout, Result } from './Readout';
import { entryQuantity, priceOf, quantityAfter, type StockEntry } from './stockDraft';
import { onRecord, type StockRow, type StockSize } from './stockRows';
import { stockText, typedText, unitName } from './stockTexts';

export type PadField = 'quantity' | 'price' | 'pieces';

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
  const price = priceOf(entry);
  const text = (quantity: number) => stockText(t, quantity, row.unit);
  const after = quantityAfter(entry, size.quantity);
  const counted = entryQuantity(entry);
  if (entry.both && intent !== 'in') {
    return (
      <BothFields
        text={entry.text}
        unit={unit}
        both={entry.both}
        isWaste={intent === 'waste'}
        label={t(`stock.typed.${intent}`)}
        field={active === 'pieces' ? 'pieces' : 'weight'}
        onField={(field) => props.onField(field === 'pieces' ? 'pieces' : 'quantity')}
      />
    );
  }
  return (
    <View style={styles.row}>
      <Readout
        label={t(`stock.typed.${intent}`)}
        value={typedText(t, entry)}
        isEmpty={entry.text === ''}
        active={active === 'quantity'}
        onPress={() => props.onField('quantity')}
      />
      {intent === 'in' ? (
        <Readout
          label={t('stock.priceTpl', { unit: unitName(t, unit) })}
          value={price ? fmtIDR(padMoney(price)) : 'Rp –'}
          isEmpty={entry.price === ''}
          active={active === 'price'}
          onPress={() => props.onField('price')}
        />
      ) : intent === 'count' && size.neverCounted && size.quantity <= 0 ? (
        <JustBought />
      ) : intent === 'count' ? (
        <Difference
          row={row}
          expected={size.neverCounted ? null : ((counted === null ? null : entry.booked) ?? onRecord(size))}
          counted={counted}
        />
      ) : (
        <Result label={t('stock.leftAfter')} value={text(after ?? size.quantity)} />
      )}
    </View>
  );
}

/**
 * What is counted first was there before: whoever has just paid for it would have its cost twice. Where some has come under
 * “Masuk” already, they would book it a second time.
 */
function JustBought() {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={[styles.hint, { backgroundColor: theme.chip }]}>
      <SubText style={styles.hintText}>{t('stock.justBought')}</SubText>
    </View>
  );
}

/** Whoever counts learns at once whether it is right, and looks again while still at the shelf. */
export function Difference({
  row,
  expected,
  counted,
}: {
  row: StockRow;
  /** Null of what nobody has counted before. */
  expected: number | null;
  counted: number | null;
}) {
  const t = useT();
  const theme = useThemeOnly();
  if (expected === null) return <Result label={t('stock.class.uncounted')} value="–" />;
  const label = t('stock.bookedTpl', { quantity: stockText(t, expected, row.unit) });
  if (counted === null) return <Result label={label} value="–" />;
  const difference = roundQuantity(counted - expected);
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

/** What waits for a customer may stand apart from the others, and is counted all the same. */
export function PutAsideNote(props: { row: StockRow; size: StockSize; counted: number | null }) {
  const t = useT();
  const theme = useThemeOnly();
  const { row, size, counted } = props;
  if (size.putAside === 0) return null;
  // Whoever has found fewer than that has left them out, or one that was promised is gone.
  const isShort = counted !== null && counted < size.putAside;
  const quantity = stockText(t, size.putAside, row.unit);
  return (
    <Text
      role={isShort ? 'alert' : undefined}
      style={[styles.aside, { color: isShort ? theme.tonesGold.fg : theme.textSub }]}
    >
      {t('stock.countAsideTpl', { quantity })}
    </Text>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  hint: { flex: 1, minWidth: 0, justifyContent: 'center', paddingHorizontal: 14, borderRadius: 16 },
  hintText: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  aside: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
