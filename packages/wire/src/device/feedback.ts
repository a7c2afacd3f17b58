import Type, { type Static } from 'typebox';
import { EventId } from '../fields.ts';

export const NewFeedback = Type.Object({
  client_event_id: EventId,
  category: Type.String({ maxLength: 60 }),
  severity: Type.String({ maxLength: 60 }),
  message: Type.String({ minLength: 1, maxLength: 10_000 }),
  /** Where in the application it was written, and on what device. */
  context: Type.Unknown(),
  screenshot_path: Type.Optional(Type.String({ maxLength: 1000 })),
});
export type NewFeedback = Static<typeof NewFeedback>;
