/*
 * Settles which of several live starts on one unit is kept. The rows write the picked id into the
 * page draft, and `kept` is looked up from it on each render; both buttons stay disabled until it
 * is found. One button hands the kept session over to be stopped and paid, the other posts a
 * resolve and lets the game go on. `AskOwner` gets the same choice as a ready request body, or
 * null while nothing is chosen. Starts marked `localOnly` are listed but can't be picked.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { postRentalResolve } from '../../api/rental/rentalCorrections';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtNum } from '../../kit/format/money';
import { Note } from '../../kit/settings/Note';
import { billStart } from '../bill/stopPlaying';
import { usePayWords } from '../bill/usePayWords';
import { sessionNow } from '../board/sessionAlarm';
import { fmtWallDay } from '../fmtWallDay';
import { sessionGuest } from '../session/guest';
import { isLive } from '../session/reading';
import { rentalNow } from '../session/rentalStore';
import { timeTotal } from '../session/timeLines';
import { useRentalView } from '../session/useRentalBoard';
import { AskOwner } from './AskOwner';
import { ChoiceRow } from './ChoiceRow';
import type { UnitPageProps } from './pages/unitContext';
import { closeUnitPage, getUnitPageEventId, useDecision, usePageDraft } from './unitPage';
import { useCorrection } from './useCorrection';
import { useUnitBill } from './useUnitBill';

/** Two tills without a connection have started on one unit: which of the starts counts? */
export function DoubleStart({ outletId, tableId, code, session, actions }: UnitPageProps) {
  const t = useT();
  const { stopPay } = usePayWords();
  const locale = useLocale();
  const { error, isBusy, run } = useCorrection(outletId);
  useDecision(tableId);
  const [{ keep }, change] = usePageDraft<{ keep: string | null }>({ keep: null });
  // A unit without sessions gives an empty list, and sessions that are no longer live drop out, so
  // the rows follow the board while the page is open.
  const started = useRentalView(outletId).byTable.get(tableId)?.filter(isLive) ?? [];
  // The start is shown in the UTC offset stored in the session's own snapshot, not in that of the
  // device.
  const timeOf = ({ record }: RentalSession) =>
    fmtWallDay(record.startedAt, {
      now: rentalNow(outletId),
      offsetMin: record.snapshot.utcOffsetMin,
      locale,
      t,
    });
  // The draft holds only an id. If that session ends or leaves the board, this becomes undefined,
  // which clears the selection and disables both buttons again. The rows can compare by reference
  // because `kept` comes out of the same array they are drawn from.
  const kept = started.find(({ id }) => id === keep);
  const time = kept ? timeOf(kept) : '';
  return (
    <>
      <ScrollView style={styles.grow} contentContainerStyle={styles.list}>
        <Note tone="gold">{t('rental.do.double.sub')}</Note>
        {started.map((each) => (
          <StartRow
            key={each.id}
            session={each}
            time={timeOf(each)}
            selected={each === kept}
            disabled={isBusy || each.localOnly}
            onPress={() => change({ keep: each.id })}
          />
        ))}
        {error !== '' && <Note tone="danger">{error}</Note>}
        <AskOwner
          session={session}
          right="rental.session.resolve"
          kind="resolve"
          ask={kept ? { resolve: { client_event_id: getUnitPageEventId(), keep_session_id: kept.id } } : null}
        />
      </ScrollView>
      <View style={styles.buttons}>
        <GhostButton
          testID="keep-pay"
          disabled={!kept || isBusy}
          onPress={() => {
            // The button is already disabled without a choice; this check also narrows the type
            // for the calls below.
            if (!kept) return;
            // No resolve is posted from here, unlike in the button below. `kept` was captured at
            // render, so closing the page doesn't change which session goes on to `stopAndPay`.
            billStart(kept.id);
            closeUnitPage();
            actions.stopAndPay(kept);
          }}
        >
          {stopPay}
        </GhostButton>
        <PrimaryCta
          testID="keep-go"
          label={kept ? t('rental.double.keepTpl', { time }) : t('rental.double.keepNone')}
          disabled={!kept}
          busy={isBusy}
          onPress={() =>
            kept &&
            void run(
              'rental.session.resolve',
              `${code} · ${t('rental.do.double.pickTpl', { time })}`,
              (client_event_id, request) =>
                postRentalResolve(session.id, { client_event_id, keep_session_id: kept.id }, request),
              t('rental.do.double.toastTpl', { code, time }),
            )
          }
        />
      </View>
    </>
  );
}

/** Both can have begun in the same minute: then what stands on their bills tells them apart. */
function StartRow(props: {
  session: RentalSession;
  time: string;
  selected: boolean;
  disabled?: boolean;
  onPress: () => void;
}) {
  const t = useT();
  // What remains in `row` is `selected`, `disabled` and `onPress`, which pass unchanged to
  // `ChoiceRow`.
  const { session, time, ...row } = props;
  const bill = useUnitBill(session);
  // Time lines are left out because both starts have them; only orders help to tell the two apart.
  // A bill with a time line and two of "Tea" gives just "2 Tea", and a missing bill gives an empty
  // list.
  const ordered = (bill?.lines ?? []).flatMap(({ lineKind, qty, name }) =>
    lineKind === 'time' || lineKind === 'time_adjust' ? [] : `${qty} ${name}`,
  );
  // Without an order number this stays falsy and is filtered out of the subtitle below, as are a
  // missing guest or staff name.
  const number = session.order_number && t('rental.start.onBillTpl', { number: session.order_number });
  const title = t('rental.do.double.pickTpl', { time });
  const sub = [sessionGuest(session)?.name, session.staff_name, number, ...ordered]
    .filter(Boolean)
    .join(' · ');
  // `??` keeps a due amount of 0 as 0. Only where there is no bill figure is the playing time
  // priced as of now.
  const amount = bill?.due ?? timeTotal(session, sessionNow(session, rentalNow(session.outlet_id)));
  return (
    <ChoiceRow
      {...row}
      testID={`keep-${time}`}
      title={title}
      sub={sub}
      accessibilityLabel={[title, sub].filter(Boolean).join(', ')}
      value={fmtNum(amount)}
    />
  );
}

const styles = StyleSheet.create({
  grow: { flexGrow: 1, flexShrink: 1, minHeight: 0 },
  list: { gap: 8, paddingBottom: 8 },
  buttons: { gap: 8 },
});
