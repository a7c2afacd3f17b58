import Type, { type Static } from 'typebox';

/** Such as "id-ID". */
const Locale = Type.String({ pattern: '^[a-z]{2}(-[A-Za-z]{2,4})?$' });

export const TranslateRequest = Type.Object({
  text: Type.String({ minLength: 1, maxLength: 2_000 }),
  from: Locale,
  to: Type.Array(Locale, { minItems: 1, maxItems: 4 }),
});
export type TranslateRequest = Static<typeof TranslateRequest>;

/** By the locales that were asked for; one may be missing. */
export const TranslateAnswer = Type.Object({ translations: Type.Record(Type.String(), Type.String()) });
export type TranslateAnswer = Static<typeof TranslateAnswer>;
