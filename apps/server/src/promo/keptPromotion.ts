import { Promotion } from '@meradin/wire/promo/promotions';
import Type, { type Static } from 'typebox';

const { use_count: _count, given_minor: _given, cap_exhausted: _cap, ...fields } = Promotion.properties;

/** A promotion as it was at some time, without how often it was given. */
export const Kept = Type.Object(fields);
export type KeptPromotion = Static<typeof Kept>;
