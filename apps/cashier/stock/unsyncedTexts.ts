/*
 * Builds each sentence from two parts: who the till is, then what is known of it. The device that
 * shows the text is called by a fixed phrase even if it has a name, others by their name or as
 * some other till.
 */
import type { UnsyncedTill } from '@meradin/wire/stock/inventory';
import { getPairedDeviceId } from '../api/http/pairedDevice';
import { outletUtcOffsetMin } from '../api/outlet/outlets';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { useLocale, useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { fmtWall } from '../kit/format/clock';

const whoIs = (t: Translate, { device_id, name }: UnsyncedTill) =>
  device_id === getPairedDeviceId()
    ? t('unsynced.this')
    : name
      ? t('unsynced.ofTpl', { name })
      : t('unsynced.other');

/** Which tills may still hold sales that a count doesn't know of: one sentence for each. */
export function useUnsyncedTexts(tills: readonly UnsyncedTill[]): string[] {
  const t = useT();
  const locale = useLocale();
  const offset = outletUtcOffsetMin(useTillPairing()?.outletId ?? '');
  return tills.map((till) => {
    const who = whoIs(t, till);
    // A number of unsent sales goes before the silence: with 3 unsent the sentence tells of the 3
    // and leaves silent_since out.
    if (till.unsent > 0) return t('unsynced.pendingTpl', { who, n: till.unsent });
    const time = fmtWall(Date.parse(till.silent_since ?? ''), offset, locale);
    return t('unsynced.silentTpl', { who, time });
  });
}
