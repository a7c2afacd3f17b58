import { useCallback } from 'react';
import { useT } from '../i18n/I18nProvider';
import { timeSpan } from '../kit/format/timeSpan';

/** Writes how long somebody has worked: "8 jam 52 menit". */
export function useHours(): (minutes: number) => string {
  const t = useT();
  return useCallback((minutes) => timeSpan(minutes, t), [t]);
}
