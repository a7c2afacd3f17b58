/*
 * Bundles the language, the outlet's time and what the settings say into one memoised object. Its
 * identity matters: useColumns words its rows anew when it changes, which happens with the minute,
 * the language, the outlet or the settings.
 */
import { outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useMemo } from 'react';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { useMinute } from '../../session/gate/useMinute';
import { hasBags, isVehicles } from '../intake/refField';
import { reminderDaysOf } from './boardRules';
import type { Words } from './goodsWords';

/** What all that speaks of goods needs: the language, and what time it is at the outlet. */
export function useWords(outlet: Outlet, settings: TitipanSettings | null): Words {
  const t = useT();
  const locale = useLocale();
  // As a number it is compared by value, so another Date for the same moment doesn't rebuild the
  // words.
  const now = useMinute().getTime();
  return useMemo(() => {
    const time = { now, offsetMin: outletClock(outlet).utcOffsetMin, reminderDays: reminderDaysOf(settings) };
    return { t, locale, time, isVehicle: isVehicles(settings), hasBags: hasBags(settings) };
  }, [t, locale, now, outlet, settings]);
}
