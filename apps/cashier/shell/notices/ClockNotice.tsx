import { useEffect } from 'react';
import { useMinutesAhead } from '../../api/http/serverClock';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';

const SHOWN_MS = 12_000;

/** The till goes by the server's clock; people still read the device's. */
export function ClockNotice() {
  const t = useT();
  const toast = useToast();
  const ahead = useMinutesAhead();
  useEffect(() => {
    if (ahead === 0) return;
    const minutes = Math.abs(ahead);
    const unit = minutes < 120 ? 'minutes' : minutes < 2880 ? 'hours' : 'days';
    const n = Math.round(minutes / { minutes: 1, hours: 60, days: 1440 }[unit]);
    const by = t(`clock.${unit}Tpl`, { n });
    toast.show(t(ahead > 0 ? 'clock.fastTpl' : 'clock.slowTpl', { by }), {
      tone: 'warn',
      wrap: true,
      ms: SHOWN_MS,
      kind: 'mustAct',
    });
  }, [ahead, t, toast]);
  return null;
}
