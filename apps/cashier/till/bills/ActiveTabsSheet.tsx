/*
 * Lists the outlet's unpaid bills, lets staff narrow them by filter, print the open ones or take
 * one up again in the till. Bills are sorted by table, then held in fixed places so that one
 * closed elsewhere stays visible as gone instead of shifting the rows. The filtered rows feed both
 * the list and the print button, while the chip counts and the age warning are taken from the full
 * sorted list.
 */
import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useActiveTabs } from '../../api/bills/tabs';
import type { ActiveTab } from '../../api/bills/tabsView';
import { clockNow } from '../../api/http/serverClock';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { BillRow } from '../../bills/BillRow';
import { resumeTab } from '../../bills/resumeTab';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { GhostButton } from '../../kit/controls/GhostButton';
import { countNeedingAttention } from '../../kit/format/orderAge';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { useFixedPlaces } from '../../kit/useStaying';
import { usePrintTableOrders } from '../../tables/orders/usePrintTableOrders';
import { closeSheet } from '../sheets';
import { BILL_FILTERS, type BillFilter, billFilterOf } from './billFilter';

/** Among so many bills nobody has to search. */
const SEEN_AT_ONCE = 5;

/** Guests who have ordered and not paid. */
export function ActiveTabsSheet() {
  const t = useT();
  const toast = useToast();
  const bills = useActiveTabs(useTillPairing()?.outletId);
  // Sorts a copy, because sort works in place and the list belongs to the hook. Until the bills
  // have loaded the list is empty.
  const byPlace = useMemo(() => [...(bills ?? [])].sort(compareBills), [bills]);
  const now = clockNow();
  // Counts over all bills whatever the filter, so the warning does not vanish when a chip is
  // chosen.
  const old = countNeedingAttention(
    byPlace.map(({ opened_at }) => opened_at),
    now,
  );
  // The time of the tap is kept with the filter, so bills do not drop out of the list merely by
  // ageing. One that was 59 minutes old when "open" was tapped is still listed there two minutes
  // later.
  const [{ filter, since }, choose] = useState<{ filter: BillFilter; since: number }>({
    filter: 'all',
    since: now,
  });
  const isFound = (bill: ActiveTab, by: BillFilter, at: number) =>
    by === 'all' || billFilterOf(bill, at) === by;
  // Another till may take the money for one of them while somebody reaches for the next.
  const shown = useFixedPlaces(byPlace, ({ id }) => id).filter(({ item }) => isFound(item, filter, since));
  // Bills that have gone keep their row but are left out of the print; the filter applies here as
  // well.
  const open = shown.flatMap(({ item, goneAt }) => (goneAt === null ? item : []));
  const print = usePrintTableOrders();
  const resume = (bill: ActiveTab) => {
    // The toast appears only if resumeTab reports that something was put aside; the sheet closes
    // either way.
    if (resumeTab(bill)) toast.show(t('till.putAside'));
    closeSheet();
  };
  return (
    <ModalSheet
      title={t('activeTabs.title')}
      subtitle={old > 0 ? t('billAge.attentionTpl', { n: old }) : undefined}
      icon={I.Receipt}
      width={560}
      onClose={closeSheet}
      footer={
        open.length > 0 && (
          <GhostButton icon={I.Print} onPress={() => print(open)} style={styles.print}>
            {t('tableOrders.print')}
          </GhostButton>
        )
      }
    >
      {byPlace.length > SEEN_AT_ONCE && (
        <ChipRow style={styles.filters}>
          {BILL_FILTERS.map((each) => {
            // Chips count by the current time, unlike the rows, which go by the time of the last
            // tap.
            const count = byPlace.filter((bill) => isFound(bill, each, now)).length;
            // An empty filter has no chip, except the active one, which stays so that the choice
            // remains visible.
            return (
              (count > 0 || each === filter) && (
                <FilterChip
                  key={each}
                  label={t(`activeTabs.filter.${each}`)}
                  count={count}
                  active={each === filter}
                  onPress={() => choose({ filter: each, since: now })}
                />
              )
            );
          })}
        </ChipRow>
      )}
      {shown.map(({ key, item, goneAt }, at) => (
        <BillRow
          key={key}
          bill={item}
          isFirst={at === 0}
          isGone={goneAt !== null}
          onPress={() => resume(item)}
        />
      ))}
      {shown.length === 0 && <Text style={styles.none}>{t('activeTabs.none')}</Text>}
    </ModalSheet>
  );
}

/**
 * Numeric comparison puts table A2 before A10, where plain text order would do the opposite.
 */
const { compare } = new Intl.Collator('id', { numeric: true });

/** Tables in their order; whoever sits at none follows, the latest first. */
const compareBills = (a: ActiveTab, b: ActiveTab): number =>
  Number(!a.table_code) - Number(!b.table_code) ||
  compare(a.table_code ?? '', b.table_code ?? '') ||
  b.opened_at.localeCompare(a.opened_at);

const styles = StyleSheet.create({
  print: { flex: 1 },
  filters: { marginVertical: 4 },
  none: { paddingVertical: 32, fontSize: 15, lineHeight: 20, textAlign: 'center' },
});
