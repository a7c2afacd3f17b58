/*
 * Registers one whole-words journey per language, each over the same business and settings.
 */
import { wholeWordsJourney } from './wholeWords';

// Every language once.
const SETTINGS = ['outlet', 'payments', 'tax', 'receipt', 'users', 'printer', 'account'];
for (const lang of ['ID', 'EN', '中'] as const)
  wholeWordsJourney(lang, 'Kopi Serambi', 'Hendra', ...SETTINGS);
