import type { Outlet } from '@meradin/wire/outlet/outlets';
import { fetchBookingSettings } from '../../../api/booking/bookingSettings';
import { bookingSummaryText } from '../../../booking/settings/bookingSummaryText';
import { useT } from '../../../i18n/I18nProvider';
import { useFetched } from '../../../kit/load/useFetched';
import { FeatureState } from './FeatureState';

/** What customers pay ahead, until when they may call off, and when they are reminded. */
export function BookingState({ outlet: { id } }: { outlet: Outlet }) {
  const t = useT();
  const rules = useFetched(() => fetchBookingSettings(id), [id]);
  return <FeatureState>{rules ? bookingSummaryText(rules, t) : t('fitur.set')}</FeatureState>;
}
