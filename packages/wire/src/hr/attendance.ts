import Type, { type Static } from 'typebox';
import { EventId, Id, OneOf, Time } from '../fields.ts';

/** What a punch or report says that had to wait for the server. */
const Waited = {
  captured_at: Type.Optional(Time),
  sent_at: Type.Optional(Time),
  outlet_id: Type.Optional(Id),
  device_id: Type.Optional(Id),
};

/** Comes with the face as `picture`. */
export const PunchFields = Type.Object({
  client_event_id: EventId,
  kind: Type.String({ minLength: 1, maxLength: 40 }),
  surface: Type.Optional(Type.String({ maxLength: 100 })),
  ...Waited,
});
export type PunchFields = Static<typeof PunchFields>;

/** "unmatched": kept, and someone in the office says whose it is. */
export const PunchAnswer = Type.Object({ status: OneOf(['unmatched']) });

/** May come with a `picture`. */
export const StaffReportFields = Type.Object({
  client_event_id: EventId,
  kind: Type.String({ minLength: 1, maxLength: 40 }),
  employee_id: Id,
  note: Type.Optional(Type.String({ maxLength: 2000 })),
  /** Of a report about a punch that the camera didn't take. */
  intended_kind: Type.Optional(Type.String({ maxLength: 40 })),
  ...Waited,
});
export type StaffReportFields = Static<typeof StaffReportFields>;
