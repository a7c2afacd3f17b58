import { createHash } from 'node:crypto';
import { KelasEnrolment, KelasSession, KelasTemplate } from '@meradin/wire/classes/classes';
import { Id, IdOf, Nullable, OneOf, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { type RowOf, table } from '../core/store/table.ts';

export const classTemplates = table('class_templates', KelasTemplate, { indexes: [['outlet_id']] });
export type TemplateRow = RowOf<typeof classTemplates>;

const {
  price_minor: _price,
  instructor_user_id: _account,
  instructor_name: _instructor,
  enrolments: _places,
  ...planned
} = KelasSession.properties;
/** One for each class on each day, as far ahead as it can be booked. */
export const classSessions = table(
  'class_sessions',
  Type.Object({
    ...planned,
    /** "removed": its plan has no class then any more. A till may still bring somebody who was promised a place. */
    status: OneOf(['scheduled', 'cancelled', 'removed']),
    ...Type.Pick(KelasTemplate, ['promotes', 'late_cancel_min', 'no_show_paket', 'late_cancel_paket'])
      .properties,
  }),
  { indexes: [['outlet_id', 'date'], ['template_id']] },
);
export type SessionRow = RowOf<typeof classSessions>;

const {
  name: _name,
  order_id: _order,
  paid_with: _with,
  until: _until,
  sessions_left: _left,
  price_minor: _owed,
  ...place
} = KelasEnrolment.properties;
export const classEnrolments = table(
  'class_enrolments',
  Type.Object({
    ...place,
    outlet_id: IdOf('outlets'),
    class_session_id: IdOf('class_sessions'),
    guest_name: Type.String(),
    /** When they took it; missing in those of former versions. */
    created_at: Type.Optional(Time),
    reminded_at: Nullable(Time),
    /**
     * What the till that gave or marked the place couldn't know yet, or that no message could say what has become of it.
     * Somebody has to tell whoever counts on it.
     */
    missed: Nullable(OneOf(['full', 'called_off', 'untold'])),
    /** Nobody has said it: the server took them for absent. The word of whoever was there counts more. */
    is_concluded: Type.Optional(Type.Boolean()),
    /** What it was before its class was called off: the class may be held after all. */
    before_off: Type.Optional(Nullable(Type.Pick(KelasEnrolment, ['status', 'status_at']))),
    /** They came when a class cost no visit of a membership yet. */
    is_uncounted: Type.Optional(Type.Boolean()),
  }),
  { indexes: [['class_session_id'], ['customer_id'], ['makeup_of']] },
);
export type EnrolmentRow = RowOf<typeof classEnrolments>;

/** A bill may arrive before the place that it pays for. */
export const classPayments = table(
  'class_payments',
  Type.Object({
    id: Id,
    enrolment_id: IdOf('class_enrolments'),
    order_id: IdOf('orders'),
    /** What would pay for the place without it. */
    instead_of: Type.Optional(Type.Pick(KelasEnrolment, ['access', 'membership_id', 'lot_id'])),
  }),
  { indexes: [['enrolment_id'], ['order_id']] },
);

/** The same for everybody who plans that class on that day. */
export function sessionIdOf(templateId: string, date: string): string {
  const hash = createHash('sha256').update(`${templateId} ${date}`).digest('hex');
  return [
    hash.slice(0, 8),
    hash.slice(8, 12),
    `8${hash.slice(13, 16)}`,
    `8${hash.slice(17, 20)}`,
    hash.slice(20, 32),
  ].join('-');
}
