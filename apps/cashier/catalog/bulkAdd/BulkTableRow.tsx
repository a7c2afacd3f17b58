/*
 * Draws one line of the table of new goods and the headings above it, and turns typing, Enter and
 * scans into changes of the draft. At most one cell of a row is a real text field, the one named
 * by `field`; the others are pressable text that asks the store to move there. Typed text goes
 * through typeInto to changeRow, and Enter goes through submit, which either moves a scanned code
 * to the barcode or steps on with goOn. The row keeps no state of its own: the store's changes
 * come back to it as props.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { clampText } from '../../i18n/textLimits';
import { amountDigits } from '../../kit/form/digitsAfter';
import { TextField } from '../../kit/form/TextField';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { submittedScanText } from '../../kit/scan/submittedScanText';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { changeRow, getBulkAdd, goTo, removeRow } from './bulkAddStore';
import {
  BULK_FIELDS,
  type BulkField,
  type BulkRow,
  type BulkRowState,
  isEmptyRow,
  lossOf,
  troubledField,
} from './bulkRows';
import { rowTrouble } from './rowTrouble';

/**
 * `at` counts from 0, and labels show it plus 1. `row` and `state` are compared by identity in the
 * memo below, so an equal but new object draws the row again.
 */
export interface BulkRowProps {
  row: BulkRow;
  at: number;
  state: BulkRowState;
  /** The one that takes the keys. */
  field: BulkField | null;
  /**
   * Whether there is a cost column. It must be the same for the rows and the headings, and goOn
   * leaves the cost out without it.
   */
  setsCosts: boolean;
  isWide: boolean;
  isLocked: boolean;
}

/**
 * These two are kept as strings of digits, and are grouped for reading only while their cell is
 * closed.
 */
const isAmount = (field: BulkField) => field === 'price' || field === 'cost';
/** No name and no price looks like this. */
const SCANNED = /^\d{8,14}$/;

/**
 * Leading zeros go, so the digits '0500' are kept as '500' and a lone '0' becomes '', which counts
 * as not filled in. Names and barcodes are cut to their own limits instead. Since this runs
 * through changeRow, each letter also clears an earlier refusal of the row.
 */
export const typeInto = (key: string, field: BulkField, text: string) =>
  changeRow(key, {
    [field]: isAmount(field)
      ? amountDigits(text).replace(/^0+/, '')
      : clampText(text, field === 'name' ? 'itemName' : 'barcode'),
  });

/** After the last field of a row the next row begins. */
function goOn(key: string, field: BulkField, setsCosts: boolean): void {
  // Without costs the price is followed directly by the barcode.
  const fields = BULK_FIELDS.filter((each) => setsCosts || each !== 'cost');
  // Behind the barcode there is nothing, so `next` is undefined and the row below takes over.
  const next = fields[fields.indexOf(field) + 1];
  // Read from the store at the time of the key press, because a row isn't told about its
  // neighbours.
  const rows = getBulkAdd()?.rows ?? [];
  const below = rows[rows.findIndex((row) => row.key === key) + 1];
  // The store keeps an empty row at the end, so a row with something in it has one below. Enter in
  // the barcode of that empty last row closes the field with null.
  if (next) goTo({ key, field: next });
  else goTo(below ? { key: below.key, field: 'name' } : null);
}

/** Enter goes on. A scanner ends with it as well: its code belongs to the row, whatever field it came into. */
function submit({ row, setsCosts }: BulkRowProps, field: BulkField, typed: string): void {
  // Outside the barcode field a code may stand behind what was there already, so only the last 13
  // characters are looked at. A price of '4000' with a scan behind it arrives as
  // '40008992222222222', and the rest is '8992222222222'.
  const rest = field === 'barcode' ? typed : typed.slice(-13);
  // A name may end in a long number of its own, so there the whole text has to be digits: 'Teh
  // 8992222222222' stays a name.
  if (field !== 'barcode' && SCANNED.test(rest) && (field !== 'name' || SCANNED.test(typed))) {
    // Both fields change in one step: the example above leaves '4000' as the price and moves the
    // code. The cursor stays where it is, so that the name or the price can still be typed.
    changeRow(row.key, { [field]: typed.slice(0, -rest.length), barcode: rest });
    return;
  }
  // Some scanners send Enter twice, the second one into the next row.
  if (field === 'name' && !typed) return;
  // An empty price, cost or barcode doesn't stop Enter; only an empty name does.
  goOn(row.key, field, setsCosts);
}

/**
 * The memo works because changeRow keeps the other row objects as they are, and because empty and
 * ready rows share constant states.
 */
export const BulkTableRow = memo(function BulkTableRow(props: BulkRowProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { row, at, state, setsCosts } = props;
  const isPending = state.kind === 'pending';
  // A row that waits for an answer is sent again just as it was, so a change made meanwhile would
  // not be part of what is sent.
  const isLocked = props.isLocked || isPending;
  // Nothing is said while somebody is in the row, since a half-typed row is bound to be
  // incomplete.
  const trouble = props.field === null ? rowTrouble(t, state) : '';
  // Null until both amounts are there: 15000 and 13200 give 1800, while 4000 and 4500 give -500.
  const gain = row.price && row.cost ? Number(row.price) - Number(row.cost) : null;

  // Never below 0. It stands in for the gain column on a narrow screen, where 4000 and 4500 show
  // -500 under the price.
  const loss = lossOf(row);
  // Gives the open text field or the closed cell of one column. A locked row gets closed cells
  // even where `field` names one.
  const cell = (field: BulkField) => {
    const label = t(`phone.bulkAdd.col.${field}`);
    const value = row[field];
    // The open field gets the bare digits; the grouped number is for the closed cell and its
    // label.
    const shown = isAmount(field) && value ? fmtNum(Number(value)) : value;
    // One field at most carries the words, the one that troubledField names.
    const isTroubled = trouble !== '' && troubledField(state) === field;
    const place = [styles.cell, CELLS[field]];
    if (props.field === field && !isLocked) {
      return (
        <View key={field} style={place}>
          <TextField
            autoFocus
            // Else a scanner types the new code behind the old one.
            selectTextOnFocus={field === 'barcode'}
            purpose={field === 'name' ? 'itemName' : 'code'}
            keyboardType={isAmount(field) ? 'number-pad' : undefined}
            value={value}
            onChangeText={(text) => typeInto(row.key, field, text)}
            onSubmitEditing={(event) => submit(props, field, submittedScanText(event, value))}
            submitBehavior="submit"
            placeholder={field === 'name' ? t('phone.bulkAdd.namePlaceholder') : undefined}
            accessibilityLabel={`${label} ${at + 1}`}
          />
        </View>
      );
    }
    // Empty parts drop out of the label, so a missing price in the second row reads 'Harga jual 2,
    // Isi harga'.
    return (
      <Press
        key={field}
        label={[`${label} ${at + 1}`, shown, isTroubled && trouble].filter(Boolean).join(', ')}
        disabled={isLocked}
        onPress={() => goTo({ key: row.key, field })}
        // A closed cell takes no keys: Tab would lose what is typed next.
        onReach={() => goTo({ key: row.key, field })}
        style={[place, styles.still, isTroubled && { backgroundColor: theme.tonesGold.bg }]}
      >
        {shown !== '' && (
          <Text
            numberOfLines={2}
            style={[styles.text, isAmount(field) && styles.amount, field === 'name' && styles.name]}
          >
            {shown}
          </Text>
        )}
        {isTroubled && (
          <Text
            numberOfLines={1}
            style={[styles.trouble, isAmount(field) && styles.amount, { color: theme.tonesGold.fg }]}
          >
            {trouble}
          </Text>
        )}
        {field === 'price' && !props.isWide && loss > 0 && !isTroubled && (
          <Text numberOfLines={1} style={[styles.trouble, styles.amount, { color: theme.tonesRose.fg }]}>
            {fmtNum(-loss)}
          </Text>
        )}
        {field === 'name' && isPending && (
          <SubText style={styles.trouble}>{t('phone.bulkAdd.row.pending')}</SubText>
        )}
      </Press>
    );
  };
  // The order and the conditions of the columns have to match BulkColumns. Where there is nothing
  // to remove, an empty box of the same width keeps the barcode in its column.
  return (
    <View style={[styles.row, { borderColor: theme.rowRule }, isPending && styles.pending]}>
      <MutedText style={styles.number}>{at + 1}</MutedText>
      {cell('name')}
      {cell('price')}
      <PerKg row={row} at={at} isLocked={isLocked} />
      {setsCosts && cell('cost')}
      {setsCosts && props.isWide && (
        <Text
          style={[styles.gain, { color: gain !== null && gain < 0 ? theme.tonesRose.fg : theme.textSub }]}
        >
          {gain === null ? '' : fmtNum(gain)}
        </Text>
      )}
      {cell('barcode')}
      {isEmptyRow(row) || isLocked ? (
        <View style={styles.remove} />
      ) : (
        <Press
          label={t('phone.bulkAdd.removeTpl', { line: at + 1 })}
          // From the last cell the keyboard goes to the next row.
          focusable={false}
          onPress={() => removeRow(row.key)}
          style={styles.remove}
        >
          <I.X size={18} color={theme.textSub} />
        </Press>
      )}
    </View>
  );
});

/** Rice and eggs are sold by weight. The keyboard goes from the price to the cost. */
export function PerKg({ row, at, isLocked }: Pick<BulkRowProps, 'row' | 'at' | 'isLocked'>) {
  const t = useT();
  const theme = useThemeOnly();
  // New rows leave it out, which means by the piece. isEmptyRow doesn't look at it, so switching
  // the unit alone neither adds a row nor gets the row kept on the device.
  const { isPerKg = false } = row;
  const unit = t(isPerKg ? 'phone.bulkAdd.per.kg' : 'phone.bulkAdd.per.piece');
  return (
    <Press
      label={`${t('phone.bulkAdd.col.per')} ${at + 1}, ${unit}`}
      selected={isPerKg}
      disabled={isLocked}
      focusable={false}
      onPress={() => changeRow(row.key, { isPerKg: !isPerKg })}
      style={[styles.per, { backgroundColor: isPerKg ? theme.tonesSteel.bg : theme.chip }]}
    >
      <Text numberOfLines={1} style={styles.unit}>
        {unit}
      </Text>
    </Press>
  );
}

/**
 * Headings for the rows, which have to get the same `setsCosts` and `isWide` or the columns shift.
 */
export function BulkColumns({ setsCosts, isWide }: Pick<BulkRowProps, 'setsCosts' | 'isWide'>) {
  const t = useT();
  const { textSub } = useThemeOnly();
  // styles.column comes last, so its font size of 13 wins over the 14 of the gain column.
  const head = (key: string, style: object) => (
    <Text style={[style, styles.column, { color: textSub }]}>{t(`phone.bulkAdd.col.${key}`)}</Text>
  );
  return (
    <View style={styles.columns}>
      {head('name', [CELLS.name, styles.afterNumber])}
      {head('price', [CELLS.price, styles.amount])}
      {head('per', styles.perHead)}
      {setsCosts && head('cost', [CELLS.cost, styles.amount])}
      {setsCosts && isWide && head('gain', styles.gain)}
      {head('barcode', CELLS.barcode)}
      <View style={styles.afterLast} />
    </View>
  );
}

/**
 * Shared by rows and headings, and looked up by field. The name takes what the fixed widths leave,
 * and minWidth 0 lets a long one shrink.
 */
const CELLS = StyleSheet.create({
  name: { flex: 1, minWidth: 0 },
  price: { width: 120 },
  cost: { width: 120 },
  barcode: { width: 164 },
});

/**
 * Some widths belong together: afterNumber is the 32 of the number plus the gap of 4, perHead
 * equals per, and afterLast equals remove.
 */
const styles = StyleSheet.create({
  columns: { flexDirection: 'row', gap: 4, paddingLeft: 16, paddingRight: 8, paddingBottom: 6 },
  afterLast: { width: 44 },
  column: { paddingHorizontal: 12, fontSize: 13, lineHeight: 17, fontWeight: '600' },
  afterNumber: { marginLeft: 36 },
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingLeft: 8,
    borderBottomWidth: 1,
  },
  pending: { opacity: 0.55 },
  number: { width: 32, fontSize: 14, lineHeight: 18, textAlign: 'right', fontVariant: ['tabular-nums'] },
  cell: { minHeight: 44, justifyContent: 'center' },
  still: { paddingHorizontal: 12, borderRadius: 12 },
  text: { fontSize: 15, lineHeight: 19, fontVariant: ['tabular-nums'] },
  name: { fontWeight: '600' },
  amount: { textAlign: 'right', fontWeight: '600' },
  trouble: { fontSize: 12.5, lineHeight: 16, fontWeight: '700' },
  gain: {
    width: 90,
    paddingHorizontal: 12,
    fontSize: 14,
    lineHeight: 18,
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
  },
  per: { width: 76, minHeight: 36, alignItems: 'center', justifyContent: 'center', borderRadius: 12 },
  perHead: { width: 76, textAlign: 'center' },
  unit: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  remove: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
