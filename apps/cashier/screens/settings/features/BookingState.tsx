import type { BookingSettings } from '@meradin/wire/booking/bookingSettings';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useState } from 'react';
import { fetchBookingSettings } from '../../../api/booking/bookingSettings';
import { bookingSummaryText } from '../../../booking/settings/bookingSummaryText';
import { useT } from '../../../i18n/I18nProvider';
import { FeatureState } from './FeatureState';

/** What customers pay ahead, until when they may call off, and when they are reminded. */
export function BookingState({ outlet: { id } }: { outlet: Outlet }) {
  const t = useT();
  const [rules, setRules] = useState<BookingSettings | null>(null);
  useEffect(() => {
    let isWanted = true;
    fetchBookingSettings(id).then(
      (answer) => isWanted && setRules(answer),
      // The way to the settings is there without it.
      () => undefined,
    );
    return () => {
      isWanted = false;
    };
  }, [id]);
  return <FeatureState>{rules ? bookingSummaryText(rules, t) : t('fitur.set')}</FeatureState>;
}
