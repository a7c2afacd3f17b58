/*
 * Maps the purpose of a text to the input settings that suit it, and decides whether text is
 * corrected when a field does not say. Fields spread the result of `fieldProps` onto their input
 * before their own settings, which therefore win.
 */
import type { TextInputProps } from 'react-native';

/**
 * Entries spread this first so that their later keys can replace parts of it: `email` turns
 * `autoComplete` from 'off' to 'email' and keeps the other two.
 */
const noHelp = { autoCorrect: false, spellCheck: false, autoComplete: 'off' } as const;
const sentences = { autoCapitalize: 'sentences', autoCorrect: true } as const;

/** What a text is for decides how keyboard, autofill and spelling treat it. */
const SETTINGS = {
  search: { ...noHelp, autoCapitalize: 'none', returnKeyType: 'search' },
  personName: {
    autoCapitalize: 'words',
    autoCorrect: false,
    autoComplete: 'name',
    textContentType: 'name',
  },
  shopName: {
    autoCapitalize: 'words',
    autoCorrect: false,
    autoComplete: 'off',
    textContentType: 'organizationName',
  },
  itemName: { autoCapitalize: 'words', autoCorrect: false, autoComplete: 'off' },
  code: { ...noHelp, autoCapitalize: 'characters' },
  reference: { ...noHelp, autoCapitalize: 'none' },
  email: {
    ...noHelp,
    autoCapitalize: 'none',
    autoComplete: 'email',
    textContentType: 'emailAddress',
    keyboardType: 'email-address',
  },
  password: {
    ...noHelp,
    autoCapitalize: 'none',
    autoComplete: 'current-password',
    textContentType: 'password',
    secureTextEntry: true,
  },
  newPassword: {
    ...noHelp,
    autoCapitalize: 'none',
    autoComplete: 'new-password',
    textContentType: 'newPassword',
    secureTextEntry: true,
  },
  address: { ...sentences, autoComplete: 'street-address', textContentType: 'fullStreetAddress' },
  note: sentences,
  reason: sentences,
} satisfies Record<string, TextInputProps>;

/**
 * Follows the table's keys, so a new entry becomes a valid purpose by itself. `satisfies` checks
 * the entries without widening these names to `string`.
 */
export type FieldPurpose = keyof typeof SETTINGS;

export const FIELD_PURPOSES = Object.keys(SETTINGS) as FieldPurpose[];

/**
 * Without a purpose this is an empty object, so callers can spread it or read from it without a
 * check.
 */
export const fieldProps = (purpose?: FieldPurpose): TextInputProps => (purpose && SETTINGS[purpose]) ?? {};

/** Keyboards "correct" names and codes; only longer texts gain from it. */
export const defaultAutoCorrect = (input: Pick<TextInputProps, 'autoCorrect' | 'multiline'>): boolean =>
  input.autoCorrect ?? input.multiline === true;
