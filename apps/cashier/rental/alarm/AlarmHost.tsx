import { useEffect, useMemo, useRef, useState } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';
import { useT } from '../../i18n/I18nProvider';
import { focusedField } from '../../kit/keyboard/focusedField';
import { useModalsShown } from '../../kit/modal/appModalStack';
import { useToast } from '../../kit/toast/useToast';
import { useKeepAwake } from '../../platform/keepAwake';
import { openView } from '../../shell/currentView';
import { nextTicketOf } from '../session/openTable';
import { rentalNow } from '../session/rentalStore';
import { sellRentalTicket, sendRentalEvent } from '../session/rentalWrites';
import { unitCodeOf } from '../session/unitCode';
import { useBookedStarts } from '../session/useBookedStarts';
import { useRentalNowSec } from '../session/useRentalBoard';
import { AddTimeConfirmSheet } from '../unit/AddTimeConfirmSheet';
import { askPlayedOn, PlayedOnSheet } from '../unit/PlayedOnSheet';
import { leadToUnitPage } from '../unit/unitPage';
import { type BillRoads, useUnitController } from '../unit/useUnitController';
import { type AlarmActions, AlarmSheet } from './AlarmSheet';
import { useRingingAlarms, useStaysAwake } from './bell';
import { dismissAlarms } from './dismissals';
import type { UnitAlarm } from './unitAlarms';

/** The way to the payment takes a moment, in which nothing may come up. */
const PAY_FIRST_SEC = 5;

let lockedSince: number | null = null;

interface AlarmHostProps {
  outletId: string;
  roads: BillRoads;
  /** The list beside the units shows them already. */
  isListInSight: boolean;
  /** Guests are about to pay, or wait for their change, which has to be seen whole. */
  isPaying: boolean;
}

/**
 * Brings up the sheet as soon as nothing else is being done: over a payment, an open sheet or a field in which somebody
 * types there is only a line of text.
 */
export function AlarmHost(props: AlarmHostProps) {
  const alarms = useRingingAlarms();
  const { outletId } = props;
  const [unlockedAt] = useState(() => rentalNow(outletId));
  useEffect(() => {
    // Only whoever has entered a PIN sees the sheet.
    return () => {
      lockedSince = rentalNow(outletId);
    };
  }, [outletId]);
  const staysAwake = useStaysAwake();
  return (
    <>
      <BookedStarts outletId={outletId} />
      {staysAwake && <Awake />}
      {alarms.length > 0 && <Ringing alarms={alarms} unlockedAt={unlockedAt} {...props} />}
      <AddTimeConfirmSheet />
      <PlayedOnSheet />
    </>
  );
}

/** Draws nothing, so that its clock redraws nothing. */
function BookedStarts({ outletId }: { outletId: string }) {
  useBookedStarts(outletId, unitCodeOf);
  return null;
}

function Awake() {
  useKeepAwake();
  return null;
}

function Ringing({
  alarms,
  unlockedAt,
  outletId,
  roads,
  isListInSight,
  isPaying,
}: AlarmHostProps & { alarms: readonly UnitAlarm[]; unlockedAt: number }) {
  const t = useT();
  const toast = useToast();
  const now = useRentalNowSec(outletId);
  const modals = useModalsShown();
  const [isOpen, setOpen] = useState(false);
  const quietUntil = useRef(0);
  const told = useRef<readonly string[]>([]);
  const unit = useUnitController(unitCodeOf, roads);

  const isBusy =
    isPaying || modals > 0 || isListInSight || focusedField() !== null || now < quietUntil.current;
  if (!isOpen && !isBusy) setOpen(true);
  if (isOpen && isPaying) setOpen(false);

  const codes = [...new Set(alarms.map(({ session }) => unitCodeOf(session.table_id)))].join(', ');
  useEffect(() => {
    const units = alarms.map(({ session }) => session.table_id);
    // What the sheet or the list has shown isn't told again to whoever goes on to the payment from there.
    const isNews = !isOpen && !isListInSight && units.some((id) => !told.current.includes(id));
    // Whoever has left the list is news once they ring anew.
    told.current = units;
    if (!isNews) return;
    toast.show(t('rental.alarm.bannerTpl', { codes }), {
      tone: 'danger',
      ms: 8000,
      wrap: true,
      kind: 'mustAct',
    });
  }, [isOpen, isListInSight, alarms, codes, toast, t]);

  const actions = useMemo((): AlarmActions => {
    const act = async (work: () => Promise<unknown>) => {
      try {
        await work();
      } catch (error) {
        toast.show(translateApiError(error, t, 'rental.actionFailed'), { tone: 'danger' });
      }
    };
    return {
      ask: ({ session, player }) => unit.ask(session, player),
      add: ({ session }, choice) => unit.addTime(session, choice),
      playOn: ({ session }) =>
        void act(() => sendRentalEvent(session.id, { type: 'ack', device_time: rentalNow(outletId) })),
      ticket: ({ id, session, player }) => {
        const config = peekCachedRentalConfig();
        const packageId = config && player && nextTicketOf(config, session, player, rentalNow(outletId));
        if (packageId) {
          return void act(async () => {
            const playedOn = await askPlayedOn(session, [player]);
            if (!playedOn) return;
            const sale = { sessionId: session.id, player, packageId };
            await sellRentalTicket({ ...sale, playedOn: playedOn.has(player.id) });
          });
        }
        // The one that they had isn't sold at this hour: at the unit another can be chosen.
        dismissAlarms([id], rentalNow(outletId));
        quietUntil.current = rentalNow(outletId) + PAY_FIRST_SEC;
        setOpen(false);
        leadToUnitPage(session.table_id);
        openView('meja');
      },
      pay: ({ session, player }) => {
        quietUntil.current = rentalNow(outletId) + PAY_FIRST_SEC;
        setOpen(false);
        if (player) unit.pay(player);
        else unit.stopAndPay(session);
      },
      done: ({ id }) => dismissAlarms([id], rentalNow(outletId)),
    };
  }, [outletId, unit, toast, t]);

  if (!isOpen) return null;
  return (
    <AlarmSheet
      outletId={outletId}
      alarms={alarms}
      isMissed={
        lockedSince !== null && alarms.some(({ dueAt }) => dueAt >= lockedSince! && dueAt < unlockedAt)
      }
      actions={actions}
      onClose={() => {
        lockedSince = null;
        setOpen(false);
        dismissAlarms(
          alarms.map(({ id }) => id),
          rentalNow(outletId),
        );
      }}
    />
  );
}
