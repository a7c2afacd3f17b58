import { rentalLastExtension } from '@meradin/domain/rental/session/undoneEvents';
import { gotNoAnswer } from '../../api/http/errors';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { postRentalEvent } from '../../api/rental/rentalSessions';
import { newClientEventId } from '../../api/write/clientEventId';
import { sessionAlarm, sessionNow } from '../board/sessionAlarm';
import { type BookingAhead, bookingAhead } from '../session/bookingAhead';
import { isLive } from '../session/reading';
import { findRentalSession, refreshRentalBoard, rentalNow } from '../session/rentalStore';
import { undoRentalEvent } from '../session/rentalUndo';
import type { RentalEventBody } from '../session/rentalWrites';
import { askDespiteBooking } from './AddTimeConfirmSheet';
import { playsUntil } from './closing';
import { extendOverrideTimeline } from './extendOverrideTimeline';
import { addsTo, extension, runsInto, type TimeChoice } from './timePlan';
import type { UnitDesk } from './useUnitDesk';

export type AddedTime = Pick<TimeChoice, 'minutes' | 'extendAs'>;

const ringAt = (session: RentalSession, now: number) =>
  sessionAlarm(session, sessionNow(session, now)).ringAt;

const undoEnd = async (
  { t, toast }: UnitDesk,
  { id, outlet_id }: RentalSession,
  eventId: string,
  prior: number | null,
) => {
  const { session: present } = findRentalSession(id) ?? {};
  // Whoever has left since needs no other end.
  if (present && !isLive(present)) toast.show(t('rental.more.undoStopped'));
  else await undoRentalEvent(id, eventId, prior, rentalNow(outlet_id));
};

/** Says when it ends now, and can bring back when it would have ended. */
export const changeEnd = (
  desk: UnitDesk,
  session: RentalSession,
  type: RentalEventBody['type'],
  fields: object,
  text: string,
) =>
  desk.act(async () => {
    const prior = ringAt(session, rentalNow(session.outlet_id));
    const eventId = await desk.tell(session, type, {
      ...fields,
      ...(type === 'extend' && { moves_end: prior }),
    });
    // Whoever cuts time has seen what was added: more of it is wanted anew.
    if (type === 'shorten') forgetUnanswered(session.id);
    desk.say(text, () => undoEnd(desk, session, eventId, prior));
  });

/** Asks first where others have booked the unit. */
export function addTime(desk: UnitDesk, session: RentalSession, choice: AddedTime): void {
  const end = addsTo(session, rentalNow(session.outlet_id)) + choice.minutes * 60;
  const text = desk.t('rental.do.time.addToastTpl', {
    code: desk.codeOf(session.table_id),
    time: desk.clock(session, playsUntil(session, end)),
  });
  const next = bookingAhead(session.outlet_id, session.table_id);
  if (next && runsInto(end, next.until)) void addDespite(desk, session, { choice, end, next, text });
  else void changeEnd(desk, session, 'extend', extension(session, choice), text);
}

/** Time over a booking that the server may have added, though no answer came. */
let unanswered: { sessionId: string; eventId: string; sentAt: number; say: () => void }[] = [];

/** Whoever adds time later than this wants more of it. */
const SAME_WISH_SECONDS = 600;

/** Reads whether it was added after all, and says so. */
async function hasArrived({ id, outlet_id }: RentalSession): Promise<boolean> {
  const since = rentalNow(outlet_id) - SAME_WISH_SECONDS;
  const sent = unanswered.filter(({ sessionId, sentAt }) => sessionId === id && sentAt >= since);
  if (sent.length === 0) return false;
  await refreshRentalBoard(outlet_id);
  // What was taken back since is wanted anew.
  const last = rentalLastExtension(findRentalSession(id)?.session.record.events);
  const arrived = sent.find(({ eventId }) => eventId === last?.clientEventId);
  if (arrived) {
    forgetUnanswered(id);
    arrived.say();
  }
  return arrived !== undefined;
}

const forgetUnanswered = (id: string) => {
  unanswered = unanswered.filter(({ sessionId }) => sessionId !== id);
};

/** Others have booked the unit: whoever still lets guests play on there answers for it. */
async function addDespite(
  desk: UnitDesk,
  session: RentalSession,
  { choice, end, next, text }: { choice: AddedTime; end: number; next: BookingAhead; text: string },
) {
  if (await hasArrived(session)) return;
  const now = rentalNow(session.outlet_id);
  const until = playsUntil(session, end);
  const line = extendOverrideTimeline({
    now,
    currentEnd: playsUntil(session, addsTo(session, now)),
    newEnd: until,
    bookingAt: next.at,
    bufferMin: (next.at - next.until) / 60,
  });
  const isSure = await askDespiteBooking({
    code: desk.codeOf(session.table_id),
    name: next.name,
    line,
    clock: (at) => desk.clock(session, at),
    end: desk.clock(session, until),
    bookedFor: desk.clock(session, next.at),
  });
  if (!isSure) return;
  await desk.act(async () => {
    // The connection may have come back while they were asked.
    if (await hasArrived(session)) return;
    const at = rentalNow(session.outlet_id);
    const prior = ringAt(session, at);
    const client_event_id = newClientEventId();
    const event = {
      client_event_id,
      type: 'extend' as const,
      override_booking: true,
      ...extension(session, choice),
      device_time: at,
      device_sent_at: at,
    };
    const say = () => desk.say(text, () => undoEnd(desk, session, client_event_id, prior));
    try {
      const isAdded = await desk.approved('rental.session.correct', text, (request) =>
        postRentalEvent(session.id, event, request),
      );
      if (!isAdded) return;
    } catch (error) {
      if (!gotNoAnswer(error)) throw error;
      unanswered.push({ sessionId: session.id, eventId: client_event_id, sentAt: at, say });
      if (await hasArrived(session)) return;
      throw error;
    }
    forgetUnanswered(session.id);
    await refreshRentalBoard(session.outlet_id);
    say();
  }, session.id);
}
