/*
 * Draws one row either closed, as a single press area, or open, as a form; `field` decides which,
 * and a lock overrules it. Pressing a closed row asks the store to open it at its name. The form
 * takes its values from `row` and writes each change to the store under the row's key, so the new
 * text comes back through the props.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { ProblemText } from '../../kit/text/ProblemText';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { BarcodeField } from '../editor/sizes/BarcodeField';
import { type BulkRowProps, typeInto } from './BulkTableRow';
import { changeRow, goTo, removeRow } from './bulkAddStore';
import { isEmptyRow, lossOf } from './bulkRows';
import { rowTrouble } from './rowTrouble';

/** On a phone: two lines, or all four fields of the row that is being typed. */
export const BulkCard = memo(function BulkCard(props: BulkRowProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { row, at, state, field, setsCosts } = props;
  // A pending row is locked by itself, even while the screen is not busy and the other rows can be
  // typed in.
  const isLocked = props.isLocked || state.kind === 'pending';
  const loss = lossOf(row);
  // Without a loss this is an empty string, which the filter on the closed row's label drops.
  const lossText = loss > 0 ? t('phone.bulkAdd.lossTpl', { amount: fmtIDR(loss) }) : '';
  const border = { borderColor: theme.rowRule };
  // The lock is asked as well as the field, so a row that is open when it gets locked folds up and
  // can't be edited.
  if (field === null || isLocked) {
    // Trouble goes before a loss: the closed row has one line for both, so the loss shows only
    // where there is no trouble.
    const trouble = rowTrouble(t, state);
    // The price is kept as text. An empty one stays empty here, where Number('') would make it a 0
    // that nobody typed.
    const price = row.price && fmtNum(Number(row.price));
    return (
      <Press
        label={[row.name || t('phone.bulkAdd.namePlaceholder'), price, trouble || lossText]
          .filter(Boolean)
          .join(', ')}
        disabled={isLocked}
        onPress={() => goTo({ key: row.key, field: 'name' })}
        style={[styles.closed, border]}
      >
        <View style={styles.texts}>
          <Text numberOfLines={1} style={[styles.name, !row.name && { color: theme.textMuted }]}>
            {row.name || t('phone.bulkAdd.namePlaceholder')}
          </Text>
          {(trouble || lossText) !== '' && (
            <Text
              numberOfLines={1}
              style={[styles.trouble, { color: trouble ? theme.tonesGold.fg : theme.tonesRose.fg }]}
            >
              {trouble || lossText}
            </Text>
          )}
        </View>
        <Text style={styles.price}>{price}</Text>
      </Press>
    );
  }
  // One name serves as the key of the label, of the row's value and of the change, so price and
  // cost can't get mixed up.
  const amount = (name: 'price' | 'cost') => (
    <View style={styles.half}>
      <FormPart label={t(`phone.bulkAdd.col.${name}`)}>
        <PadAmountTile
          title={t(`phone.bulkAdd.col.${name}`)}
          value={row[name]}
          onChange={(text) => typeInto(row.key, name, text)}
        />
      </FormPart>
    </View>
  );
  // Focus goes to the name only if the form is mounted with that field; a row opened for another
  // one doesn't bring it up. `at` counts from 0, so the first row is shown as 1. A row whose
  // isPerKg was never set counts as sold by the piece: for 'piece' both sides of the comparison
  // are false, which selects that chip.
  return (
    <View style={[styles.open, border]}>
      <FormPart label={`${t('phone.bulkAdd.col.name')} ${at + 1}`}>
        <TextField
          autoFocus={field === 'name'}
          purpose="itemName"
          value={row.name}
          onChangeText={(text) => typeInto(row.key, 'name', text)}
          accessibilityLabel={`${t('phone.bulkAdd.col.name')} ${at + 1}`}
        />
      </FormPart>
      <View style={styles.amounts}>
        {amount('price')}
        {setsCosts && amount('cost')}
      </View>
      <FormPart label={t('phone.bulkAdd.col.per')}>
        <View style={styles.per}>
          {(['piece', 'kg'] as const).map((unit) => (
            <SelectChip
              key={unit}
              label={t(`phone.bulkAdd.per.${unit}`)}
              selected={(unit === 'kg') === (row.isPerKg === true)}
              onPress={() => changeRow(row.key, { isPerKg: unit === 'kg' })}
            />
          ))}
        </View>
      </FormPart>
      <ProblemText style={[styles.trouble, styles.loss]}>{lossText}</ProblemText>
      <BarcodeField value={row.barcode} onChange={(text) => typeInto(row.key, 'barcode', text)} />
      {!isEmptyRow(row) && (
        <GhostButton tone="danger" onPress={() => removeRow(row.key)}>
          {t('phone.bulkAdd.removeTpl', { line: at + 1 })}
        </GhostButton>
      )}
    </View>
  );
});

/**
 * `texts` may shrink to nothing, so a long name is cut off and the price beside it stays whole.
 * Each `half` takes an equal share, so the price fills the line where no cost is drawn.
 */
const styles = StyleSheet.create({
  closed: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
  },
  open: { paddingHorizontal: 16, paddingVertical: 12, borderBottomWidth: 1 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  trouble: { fontSize: 12.5, lineHeight: 16, fontWeight: '700' },
  loss: { marginBottom: 12 },
  price: { fontSize: 15, lineHeight: 19, fontWeight: '700', fontVariant: ['tabular-nums'] },
  amounts: { flexDirection: 'row', gap: 12 },
  half: { flex: 1 },
  per: { flexDirection: 'row', gap: 8 },
});
