import Type, { type Static } from 'typebox';
import { EventId, Id, LooseId, OneOf } from '../fields.ts';

/** What the reasons are for: cash in and out of the drawer, or a line that is cancelled. */
export const ReasonCategory = OneOf(['pay_in', 'pay_out', 'drop', 'line_cancel']);
export type ReasonCategory = Static<typeof ReasonCategory>;

/** A reason that people choose with one tap. */
export const ReasonPreset = Type.Object({
  id: Id,
  category: ReasonCategory,
  label: Type.String(),
  sort_order: Type.Integer(),
  /** The kind of expense that cash paid out for this reason is. */
  expense_category_id: Type.Optional(LooseId),
});
export type ReasonPreset = Static<typeof ReasonPreset>;

export const NewReasonPreset = Type.Object({
  client_event_id: EventId,
  category: ReasonCategory,
  label: Type.String({ minLength: 1, maxLength: 60 }),
  expense_category_id: Type.Optional(LooseId),
});
export type NewReasonPreset = Static<typeof NewReasonPreset>;

export const ReasonPresetQuery = Type.Object({ category: ReasonCategory });

export const ReasonPresetList = Type.Object({ presets: Type.Array(ReasonPreset) });
export type ReasonPresetList = Static<typeof ReasonPresetList>;
