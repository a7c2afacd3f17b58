/*
 * Draws the list of dishes still to be made, summed over rounds, as a titled side panel and as
 * bare rows that can stand without it. Neither part holds state: the rows and the chosen key come
 * in as props, and a press hands the row's key back through onChoose. The panel adds a head with
 * the total and a close button, then passes its props on to the rows inside a scroll view.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import type { AllDayRow } from './allDay';
import { lineQtyText } from './boardModel';

/**
 * The panel's style takes its width from here, so a layout that reserves room for it should use
 * this constant too.
 */
export const ALL_DAY_WIDTH = 320;

/** Everything still to be made: whoever fries once fries for all. */
export function AllDayPanel(props: {
  rows: readonly AllDayRow[];
  rounds: number;
  chosen: string | null;
  onChoose: (key: string) => void;
  onClose: () => void;
}) {
  const t = useT();
  const tokens = useKitchenTokens();
  // A row with a unit is weighed, so its quantity is no number of dishes and it counts as one.
  // Rows of 3, 2 and 1.5 with a unit make 3 + 2 + 1 = 6.
  const count = props.rows.reduce((sum, row) => sum + (row.unit ? 1 : row.quantity), 0);
  // The head stands outside the scroll view, so the total and the close button stay in sight
  // however long the list is.
  return (
    <View style={[styles.panel, { backgroundColor: tokens.surface }]}>
      <View style={styles.head}>
        <View style={styles.grow}>
          <KText role="heading" style={[styles.title, { color: tokens.ink }]}>
            {t('kitchenMode.allDay.title')}
          </KText>
          <KText style={[styles.small, { color: tokens.ink3 }]}>
            {t('kitchenMode.allDay.sum', { n: lineQtyText(String(count)), of: props.rounds })}
          </KText>
        </View>
        <Press label={t('common.close')} onPress={props.onClose} style={styles.close}>
          <I.X size={22} color={tokens.ink2} />
        </Press>
      </View>
      <ScrollView contentContainerStyle={styles.list}>
        <AllDayRows {...props} />
      </ScrollView>
    </View>
  );
}

/**
 * Returns the rows without a wrapper, so the parent decides spacing and scrolling. Pressing the
 * chosen row calls onChoose with its key again; whether that clears the choice is up to the
 * caller.
 */
export function AllDayRows(props: {
  rows: readonly AllDayRow[];
  chosen: string | null;
  onChoose: (key: string) => void;
}) {
  const t = useT();
  const tokens = useKitchenTokens();
  return props.rows.map((row) => {
    const isChosen = row.key === props.chosen;
    const ink = isChosen ? tokens.chosen.fg : tokens.ink;
    // False entries are filtered out, so a dish on one ticket without an allergy has no second
    // line at all.
    const facts = [
      row.tickets > 1 && t('kitchenMode.allDay.tickets', { n: row.tickets }),
      row.allergy && t('kitchenMode.allDay.allergy'),
    ].filter(Boolean);
    return (
      <Press
        key={row.key}
        selected={isChosen}
        label={`${lineQtyText(String(row.quantity), row.unit)} ${row.name}`}
        onPress={() => props.onChoose(row.key)}
        style={[styles.row, isChosen && { backgroundColor: tokens.chosen.bg }]}
      >
        <KText style={[styles.quantity, row.unit !== undefined && styles.weighed, { color: ink }]}>
          {lineQtyText(String(row.quantity), row.unit)}
        </KText>
        <View style={styles.grow}>
          <KText style={[styles.name, { color: ink }]}>{row.name}</KText>
          {facts.length > 0 && (
            <KText
              style={[styles.small, { color: isChosen ? ink : row.allergy ? tokens.lateWord : tokens.ink3 }]}
            >
              {facts.join(' · ')}
            </KText>
          )}
        </View>
      </Press>
    );
  });
}

const styles = StyleSheet.create({
  panel: { width: ALL_DAY_WIDTH },
  head: { minHeight: 72, flexDirection: 'row', alignItems: 'center', paddingLeft: 20, paddingRight: 6 },
  grow: { flex: 1, minWidth: 0 },
  title: { fontSize: 20, lineHeight: 25, fontWeight: '700' },
  small: { fontSize: 14, lineHeight: 18, fontWeight: '500' },
  close: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  list: { paddingHorizontal: 8, paddingBottom: 12 },
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    borderRadius: 14,
    padding: 6,
    paddingHorizontal: 12,
  },
  quantity: {
    minWidth: 38,
    fontSize: 26,
    lineHeight: 32,
    fontWeight: '800',
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
  },
  weighed: { fontSize: 19 },
  name: { fontSize: 17, lineHeight: 21, fontWeight: '600' },
});
