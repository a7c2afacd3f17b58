import type { NewReservation } from '@meradin/wire/booking/reservations';
import { useState } from 'react';
import { peekCachedReservations, refreshReservationsCache } from '../../api/booking/reservations';
import { translateApiError } from '../../api/http/translateApiError';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { mayBeDone } from '../../api/write/refusal';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useToast } from '../../kit/toast/useToast';
import { needShift } from '../../shift/needShift';
import { depositTaken } from '../depositTaken';
import { changeDesk, DEFAULT_HOLD_MIN, desk, type GuestDraft, siteRequestBooked } from '../desk';
import { isClosedAt } from '../openingHours';
import { platformOf } from './platformOf';
import { type Taken, takenIn } from './TakenTable';
import { writeDown, writeDownWaiting } from './writeDown';

interface Places {
  outletId: string | undefined;
  /** Whether a place is rented by the hour. */
  isUnit: (tableId: string | null) => boolean;
  /** Nothing else is to be had here. */
  needsUnit: boolean;
}

/** Writes guests down as they are typed, and says what is missing or who was quicker. */
export function useSaveGuests(draft: GuestDraft, places: Places) {
  const { outletId, needsUnit } = places;
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const [problem, setProblem] = useState<string | null>(null);
  const [taken, setTaken] = useState<Taken | null>(null);
  const [isSaving, setSaving] = useState(false);
  /** Outside of the opening hours, and somebody has been told so. */
  const [askedFor, setAskedFor] = useState<number | null>(null);

  const save = useOneAtATime(async (tableId: string | null, sharesTable?: boolean) => {
    if (!outletId) return;
    const { at, clientEventId } = draft;
    // The place that is taken now, which the draft may not have yet.
    const isUnit = places.isUnit(tableId);
    const gap = gapIn(draft, { outletId, isUnit, needsUnit, tableId, askedFor });
    if (gap === 'closedTpl') setAskedFor(at);
    if (gap) {
      const time = at ? fmtWall(at, outletUtcOffsetMin(outletId), locale) : '';
      return setProblem(t(`reservasi.form.${gap}`, { time }));
    }
    setSaving(true);
    try {
      let said = 'reservasi.waitingSavedTpl';
      let isRung = false;
      if (at && draft.kind === 'reservation') {
        const { payment } = draft.deposit ?? {};
        const promise = promiseOf(draft, { outletId, at, isUnit, tableId, sharesTable });
        // Money goes into a drawer that somebody has counted.
        if (payment && !(await needShift())) return;
        const saved = await writeDown(draft, promise, openedAs(draft, places));
        isRung = saved.alarm_set_session_id !== undefined;
        said = isRung ? 'reservasi.savedAlarmTpl' : 'reservasi.savedTpl';
        if (payment) {
          // The money is booked: paper that fails can be printed again from the list of payments.
          depositTaken(clientEventId, payment, saved).catch(() => toast.show(t('tx.toast.printFailed')));
        }
        const { siteRequestId } = draft;
        if (siteRequestId) siteRequestBooked({ siteRequestId, reservedFor: saved.reserved_for });
      } else {
        const waiting = { ...guestsOf(draft), outlet_id: outletId, area_preference: draft.area };
        await writeDownWaiting(draft, waiting);
      }
      // Somebody may have begun with the next guests while the server was asked.
      if (desk.get().draft?.clientEventId === clientEventId) changeDesk({ draft: null });
      toast.show(t(said, { name: draft.name.trim() }), { tone: 'success', wrap: isRung });
    } catch (error) {
      const quicker = takenIn(error, tableId);
      // What is saved next is what the form shows: no table is chosen any more.
      const typed = desk.get().draft;
      if (typed?.clientEventId === clientEventId) {
        changeDesk({
          draft: {
            ...typed,
            ...(quicker && { tableId: null, moreTableIds: [] }),
            ...(mayBeDone(error) && { wasSent: true }),
          },
        });
      }
      setTaken(quicker);
      setProblem(quicker ? null : translateApiError(error, t));
      // Whoever was quicker may have the table: show what is left.
      void refreshReservationsCache(outletId);
    } finally {
      setSaving(false);
    }
  });

  return {
    save,
    isSaving,
    problem,
    taken,
    /** The outlet is closed then, and the next press means it all the same. */
    isClosed: draft.at !== null && draft.at === askedFor,
    /** What was said about the draft doesn't hold any more. */
    forget() {
      setProblem(null);
      setTaken(null);
    },
  };
}

/** What has to be typed, or pressed once more, before anything is saved. */
function gapIn(
  draft: GuestDraft,
  about: {
    outletId: string;
    isUnit: boolean;
    needsUnit: boolean;
    tableId: string | null;
    askedFor: number | null;
  },
) {
  const { id, at } = draft;
  const { outletId, isUnit, needsUnit, tableId, askedFor } = about;
  if (!draft.name.trim()) return 'missingName';
  if (needsUnit && !tableId) return 'missingUnit';
  if (draft.kind === 'reservation') {
    if (!at) return 'missingTime';
    // Asked once for each hour: 05.00 is easily tapped instead of 17.00.
    const isKnown = at === askedFor || (id && at === reservedFor(outletId, id));
    if (!isKnown && isClosedAt(outletId, at)) return 'closedTpl';
  }
  const platform = platformOf(draft, isUnit);
  if (isUnit && platform && !draft.platformRef?.trim()) return 'missingRef';
  if (platform && !draft.deposit && !draft.paid) return 'missingPaid';
  return null;
}

const reservedFor = (outletId: string, id: string): number =>
  Date.parse(peekCachedReservations(outletId)?.find((row) => row.id === id)?.reserved_for ?? '');

const guestsOf = (draft: GuestDraft) => ({
  client_event_id: draft.clientEventId,
  contact_name: draft.name.trim(),
  customer_id: draft.customerId ?? null,
  party_size: draft.size,
  contact_phone: draft.phone.trim(),
  note: draft.note.trim(),
});

/** What the form would have sent before anything was changed in it. */
function openedAs(draft: GuestDraft, { outletId, isUnit }: Places): NewReservation | undefined {
  const { opened } = draft;
  if (!opened?.at || !outletId) return undefined;
  const { at, tableId } = opened;
  const before = { kind: draft.kind, clientEventId: draft.clientEventId, ...opened };
  return promiseOf(before, { outletId, at, tableId, isUnit: isUnit(tableId), sharesTable: undefined });
}

/** What they are promised, and what they pay for it now. */
function promiseOf(
  draft: GuestDraft,
  about: {
    outletId: string;
    at: number;
    isUnit: boolean;
    tableId: string | null;
    sharesTable: boolean | undefined;
  },
): NewReservation {
  const { outletId, at, isUnit, tableId, sharesTable } = about;
  const platform = platformOf(draft, isUnit);
  return {
    ...guestsOf(draft),
    outlet_id: outletId,
    reserved_for: new Date(at).toISOString(),
    table_id: tableId,
    ...(!isUnit && {
      more_table_ids: (draft.moreTableIds ?? []).filter((id) => tableId && id !== tableId),
    }),
    ...(sharesTable && { shares_table: true }),
    ...(isUnit &&
      (draft.packageId
        ? { rental_package_id: draft.packageId }
        : { hold_minutes: draft.minutes ?? DEFAULT_HOLD_MIN })),
    ...(!draft.paid && draft.asked !== undefined && { dp_amount: draft.asked }),
    ...((isUnit || draft.platform) && {
      booking_platform: platform,
      booking_platform_ref: platform ? draft.platformRef?.trim() : null,
    }),
    payment: draft.deposit?.payment,
    site_request_id: draft.siteRequestId,
  };
}
