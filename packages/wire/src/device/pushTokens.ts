import Type, { type Static } from 'typebox';
import { IdOf } from '../fields.ts';

/** Where a device can be told of new orders while nobody looks at it. */
export const NewPushToken = Type.Object({
  expo_push_token: Type.String({ minLength: 1, maxLength: 400 }),
  platform: Type.String({ maxLength: 40 }),
  outlet_id: Type.Optional(IdOf('outlets')),
});
export type NewPushToken = Static<typeof NewPushToken>;
