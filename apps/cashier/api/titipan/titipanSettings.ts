import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { createSettings } from '../cache/createSettings';

const settings = createSettings<TitipanSettings, TitipanSettings>('titipan-settings', () => true);

export const getTitipanSettings = settings.fetch;
/** Keeps all other fields as they are. */
export const patchTitipanSettings = settings.patch;
/** The copy that this run knows, for use while drawing. */
export const peekTitipanSettings = (outletId: string): TitipanSettings | null =>
  settings.peek(outletId) ?? null;
export const subscribeTitipanSettings = settings.subscribe;
/** A till takes things in all day, while the owner may change the terms elsewhere. */
export const followTitipanSettings = settings.follow;
