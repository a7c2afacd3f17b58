/*
 * Gathers the Indonesian texts, subfolders included, except those in `.first.id.ts` files.
 */
import { type Dictionary, gather } from './dictionaries';

export const dictionary: Dictionary = gather(require.context('./texts', true, /(?<!\.first)\.id\.ts$/));
