import { useCallback } from 'react';
import { useT } from '../i18n/I18nProvider';

/** Writes how long somebody has worked: "8 jam 52 menit". */
export function useHours(): (minutes: number) => string {
  const t = useT();
  return useCallback(
    (minutes) => {
      const [h, m] = [Math.floor(minutes / 60), minutes % 60];
      return t(h === 0 ? 'hr.minutesTpl' : m === 0 ? 'hr.wholeHoursTpl' : 'hr.hoursTpl', { h, m });
    },
    [t],
  );
}
