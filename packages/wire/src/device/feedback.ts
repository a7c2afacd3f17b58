import Type, { type Static } from 'typebox';
import { EventId } from '../fields.ts';

const Text = Type.Optional(Type.String({ maxLength: 200 }));

/** What the till knows of itself when somebody writes. Nothing of a guest, a sale or a PIN. */
export const FeedbackContext = Type.Object({
  /** The screen that it was written from. */
  source: Text,
  locale: Text,
  app_version: Text,
  vertical: Text,
  window: Text,
  unsent: Type.Optional(Type.Integer()),
});
export type FeedbackContext = Static<typeof FeedbackContext>;

/** Where the server keeps a picture that goes along. */
export const FeedbackScreenshot = Type.Object({ screenshot_path: Type.String() });
export type FeedbackScreenshot = Static<typeof FeedbackScreenshot>;

export const NewFeedback = Type.Object({
  client_event_id: EventId,
  category: Type.String({ maxLength: 60 }),
  severity: Type.String({ maxLength: 60 }),
  message: Type.String({ minLength: 1, maxLength: 10_000 }),
  context: FeedbackContext,
  screenshot_path: Type.Optional(Type.String({ maxLength: 1000 })),
});
export type NewFeedback = Static<typeof NewFeedback>;
