import { rentalBillsCollectedElsewhere } from '@meradin/domain/rental/bill/collectedElsewhere';
import { StyleSheet, View } from 'react-native';
import { useActiveTabs } from '../../../api/bills/tabs';
import { postRentalWrongUnit } from '../../../api/rental/rentalCorrections';
import { postRentalEvent } from '../../../api/rental/rentalSessions';
import { peekCachedTables } from '../../../api/tables/tables';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { SegmentedTabs } from '../../../kit/controls/SegmentedTabs';
import { fmtWall } from '../../../kit/format/clock';
import { fmtNum } from '../../../kit/format/money';
import { Note } from '../../../kit/settings/Note';
import { MutedText } from '../../../kit/text/Text';
import { useCapMode } from '../../../session/permissions/useCan';
import { compareCodeNumeric } from '../../../tables/areas/tableCodes';
import { paidRateNow } from '../../board/useRentalTiles';
import { bookingAhead, isDue, isOver, whoseUnit } from '../../session/bookingAhead';
import { isOpenTable, ticketsOf } from '../../session/openTable';
import { isLive } from '../../session/reading';
import { rentalNow } from '../../session/rentalStore';
import { seatedBills } from '../../session/seatedBills';
import { useRentalView } from '../../session/useRentalBoard';
import { ChoiceRow } from '../ChoiceRow';
import { PageFrame } from '../PageFrame';
import { closeUnitPage, openUnitPage, usePageDraft } from '../unitPage';
import { useCorrection } from '../useCorrection';
import type { UnitPageProps } from './unitContext';

/** Where the guests play from now on, or where they have played all along. */
export function MovePage({ outletId, tableId, code, codeOf, config, session, actions }: UnitPageProps) {
  const t = useT();
  const locale = useLocale();
  const [{ mode }] = usePageDraft<{ mode: 'now' | 'wrong' }>({ mode: 'now' });
  const { error, isBusy, run } = useCorrection(outletId);
  const asksToMove = useCapMode('rental.session.move') === 'approval';
  const view = useRentalView(outletId);
  const { bookingsByTable, byTable, leftBills, sessions } = view;
  const waiting = seatedBills(useActiveTabs(outletId) ?? [], view);
  const payElsewhere = rentalBillsCollectedElsewhere(sessions);
  const { terms } = session.record;
  const kelasOf = (id: string) => {
    const unit = config.units.find(({ table_id }) => table_id === id);
    return config.kelas.find((kelas) => kelas.id === unit?.kelas_id);
  };
  const own = kelasOf(tableId);
  const isPrepaid = session.record.mode === 'package' || Boolean(session.record.kuota?.length);
  const out = new Set(
    peekCachedTables(outletId)?.flatMap(({ id, maintenance_at }) => (maintenance_at ? id : [])),
  );
  const free = config.units.filter(({ table_id, outlet_id }) => {
    if (outlet_id !== outletId || table_id === tableId || out.has(table_id)) return false;
    if (byTable.get(table_id)?.some(isLive)) return false;
    // Who sits there and waits for their game may be the very guests whose start is on the wrong unit.
    if (mode === 'now' && waiting.has(table_id)) return false;
    const kelas = kelasOf(table_id);
    if (mode === 'wrong' || session.record.mode === 'package') return kelas?.id === own?.id;
    const mayLeaveKind = !isPrepaid && terms.moveAcross === 'any';
    return mayLeaveKind || kelas?.category_id === own?.category_id;
  });
  // As the board has them, kind by kind.
  const rankOf = (id: string) =>
    config.categories.findIndex((category) => category.id === kelasOf(id)?.category_id);
  const now = rentalNow(outletId);
  const clock = (at: number) => fmtWall(at * 1000, session.record.snapshot.utcOffsetMin, locale);
  /** Others are about to play there. Where these have played all along, nobody moves. */
  const isAwaited = (id: string) => {
    const booking = whoseUnit(bookingsByTable.get(id), now);
    return mode === 'now' && booking !== undefined && isDue(booking, now) && !isOver(booking, now);
  };
  const bookedFrom = (id: string) =>
    isAwaited(id) ? whoseUnit(bookingsByTable.get(id), now)?.at : bookingAhead(outletId, id)?.until;
  free.sort(
    (a, b) =>
      Number(isAwaited(a.table_id)) - Number(isAwaited(b.table_id)) ||
      rankOf(a.table_id) - rankOf(b.table_id) ||
      compareCodeNumeric(a.code, b.code),
  );
  const owes = (id: string) =>
    leftBills.has(id) ||
    byTable.get(id)?.some((each) => each.status === 'stopped' && !payElsewhere.has(each.id));
  const hasTickets = mode === 'now' && isOpenTable(session);
  const sellsNone = (table_id: string) =>
    hasTickets && ticketsOf(config, { table_id, record: session.record }, now).length === 0;
  const pick = (target: string) => {
    if (mode === 'now' && !asksToMove) {
      closeUnitPage();
      return actions.move(session, target);
    }
    const codes = { code, to: codeOf(target) };
    const what = t('rental.do.move.toastTpl', codes);
    if (mode === 'now') {
      const move = { type: 'move', target_table_id: target, device_time: now, device_sent_at: now } as const;
      void run(
        'rental.session.move',
        what,
        (client_event_id, request) => postRentalEvent(session.id, { ...move, client_event_id }, request),
        what,
      );
      return;
    }
    void run(
      'rental.session.correct',
      what,
      (client_event_id, request) =>
        postRentalWrongUnit(
          session.id,
          { client_event_id, target_table_id: target, reason: t('rental.do.move.wrong') },
          request,
        ),
      what,
    );
  };
  return (
    <PageFrame code={code} tableId={tableId} from="more" title={t('rental.do.move')} error={error}>
      <SegmentedTabs
        fullWidth
        segments={(['now', 'wrong'] as const).map((id) => ({ id, label: t(`rental.do.move.${id}`) }))}
        value={mode}
        // A move and a slip that is put right are two things, also where both lead to the same unit.
        onChange={(next) => openUnitPage(tableId, 'move', { mode: next })}
      />
      <MutedText style={styles.sub}>{t(`rental.do.move.${hasTickets ? 'tickets' : mode}Sub`)}</MutedText>
      {free.every(({ table_id }) => isAwaited(table_id)) && <Note>{t('rental.do.move.none')}</Note>}
      <View style={styles.list}>
        {free.map(({ table_id, code: unit }) => {
          const rate = paidRateNow(config, table_id, now, session.member_customer_id !== null);
          const booked = bookedFrom(table_id);
          return (
            <ChoiceRow
              key={table_id}
              testID={`move-to-${unit}`}
              title={unit}
              sub={[
                kelasOf(table_id)?.name,
                sellsNone(table_id) && t('rental.do.move.noTickets'),
                owes(table_id) && t('rental.state.belum_bayar'),
                booked !== undefined && t('rental.start.bookedFromTpl', { time: clock(booked) }),
              ]
                .filter(Boolean)
                .join(' · ')}
              value={
                mode === 'now' && !hasTickets && rate !== null
                  ? t('rental.card.perHourTpl', { price: fmtNum(rate) })
                  : undefined
              }
              disabled={isBusy || isAwaited(table_id)}
              onPress={() => pick(table_id)}
            />
          );
        })}
      </View>
    </PageFrame>
  );
}

const styles = StyleSheet.create({
  sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  list: { gap: 8 },
});
