/*
 * Shows whose shifts are listed and opens a modal to pick one cashier or all of them. The choice
 * belongs to the parent, which passes it in and hears of a change through onChoose; only whether
 * the modal is open is kept here.
 */
import type { ZHistoryRow } from '@meradin/wire/shift/shiftHistory';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { cashiersOf } from './historyRows';

/** Leaves one cashier's shifts. Nothing where only one has worked. */
export function CashierChoice(props: {
  /**
   * Has to be the rows before the choice is applied. With only the chosen cashier's rows there
   * would be fewer than two cashiers, and the control would vanish with no way back to all.
   */
  rows: readonly ZHistoryRow[];
  chosen: string | null;
  onChoose: (id: string | null) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const [isOpen, setOpen] = useState(false);
  const { chosen } = props;
  const cashiers = cashiersOf(props.rows);
  // Comes after the hooks, so their order holds when the rows go from one cashier to two.
  if (cashiers.length < 2) return null;
  const choose = (id: string | null) => {
    props.onChoose(id);
    setOpen(false);
  };
  const all = t('reports.z.allCashiers');
  // A chosen id that is not among the cashiers is shown as all of them, though no chip in the list
  // is then selected.
  return (
    <>
      <Press onPress={() => setOpen(true)} reach={12} style={styles.choice}>
        <Text numberOfLines={1} style={styles.name}>
          {cashiers.find(([id]) => id === chosen)?.[1] ?? all}
        </Text>
        <I.ChevronD size={16} color={theme.textSub} />
      </Press>
      <ModalSheet
        open={isOpen}
        onClose={() => setOpen(false)}
        title={t('reports.z.whichCashier')}
        width={420}
      >
        <View style={styles.list}>
          <SelectChip label={all} selected={!chosen} onPress={() => choose(null)} />
          {cashiers.map(([id, name]) => (
            <SelectChip key={id} label={name} selected={id === chosen} onPress={() => choose(id)} />
          ))}
        </View>
      </ModalSheet>
    </>
  );
}

const styles = StyleSheet.create({
  choice: { flexDirection: 'row', alignItems: 'center', gap: 4, flexShrink: 1 },
  name: { flexShrink: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  list: { gap: 8 },
});
