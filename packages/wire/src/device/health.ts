/*
 * A health answer whose `status` can be nothing but 'ok'.
 */
import Type, { type Static } from 'typebox';

export const Health = Type.Object({ status: Type.Literal('ok') });
export type Health = Static<typeof Health>;
