/*
 * Takes in what people say about the application, with or without a picture. The picture goes
 * first, in a call of its own; its answer is the id of the stored row, which the feedback then
 * carries as `screenshot_path`. Both calls limit what one person can send within a day, each by
 * its own table, so pictures don't use up the allowance for texts.
 */
import { FeedbackScreenshot, NewFeedback } from '@meradin/wire/device/feedback';
import { Id, IdOf, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { pictureType } from '../core/answer/pictureType.ts';
import { Bytes, Upload } from '../core/answer/upload.ts';
import { refuse, tooMany } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';

const DAY_MS = 86_400_000;
/** Of one person: whoever has more to say calls. */
const MOST_A_DAY = 10;
/**
 * 2,097,152 bytes; a picture of exactly that size still passes.
 */
const MAX_BYTES = 2 * 1024 * 1024;

export const feedback = table(
  'feedback',
  Type.Object({ ...NewFeedback.properties, id: Id, user_id: IdOf('users'), created_at: Time }),
);

/** What the people who write have seen. */
export const feedbackPictures = table(
  'feedback_pictures',
  Type.Object({ id: Id, user_id: IdOf('users'), type: Type.String(), content: Bytes, created_at: Time }),
  { indexes: [['user_id']], lookups: [['id']] },
);

export const feedbackRoutes = resource('feedback', (route) => {
  route.post(
    '/v1/feedback/screenshots',
    {
      who: { everybody: 'Anyone may show what bothers them.' },
      body: Type.Object({ image: Upload }),
      answer: FeedbackScreenshot,
    },
    ({ db, body, user, now }) => {
      const { bytes } = body.image;
      if (bytes.length > MAX_BYTES) refuse(413, 'too_large');
      // The day is the last 24 hours and not a calendar day, so the allowance comes back bit by
      // bit.
      const since = new Date(Date.parse(now) - DAY_MS).toISOString();
      // Counted in the database, so that no picture has to be loaded just to be counted.
      const [sent] = db.select<{ count: number }>(
        'SELECT COUNT(*) AS count FROM feedback_pictures WHERE user_id = :user AND created_at > :since',
        { user: user.id, since },
      );
      // With nine sent the tenth goes through; the eleventh is refused.
      if (sent!.count >= MOST_A_DAY) tooMany('feedback_too_many', DAY_MS / 1000);
      // The type is told from the bytes themselves, not from what the upload claims to be.
      const type = pictureType(bytes);
      return { screenshot_path: db.insert(feedbackPictures, { user_id: user.id, type, content: bytes }).id };
    },
  );

  route.post(
    '/v1/feedback',
    { who: { everybody: 'Anyone may say what bothers them.' }, fromQueue: true, body: NewFeedback },
    ({ db, body, user, now }) => {
      const written = db.list(feedback, { user_id: user.id });
      const since = new Date(Date.parse(now) - DAY_MS).toISOString();
      const today = written.filter(({ created_at }) => created_at > since);
      if (today.length >= MOST_A_DAY) tooMany('feedback_too_many', DAY_MS / 1000);
      db.insert(feedback, { ...body, user_id: user.id });
    },
  );
});
