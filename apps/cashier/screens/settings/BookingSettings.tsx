import { useOutletAsSet, useTillOutlet } from '../../api/outlet/useTillOutlet';
import { BookingPanel } from '../../booking/settings/BookingPanel';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { useHasQueue } from '../../service/queue/queueMode';
import { PageAddress } from '../../siteRequests/settings/PageAddress';
import { ReasonsCard } from '../../siteRequests/settings/ReasonsCard';
import { useSiteSettings } from '../../siteRequests/settings/useSiteSettings';
import { PayTimingCard } from './queue/PayTimingCard';

/** The rules of appointments, and the page on which customers ask for one by themselves. */
export function BookingSettings() {
  const outlet = useTillOutlet();
  const asSet = useOutletAsSet();
  const hasQueue = useHasQueue();
  return (
    <>
      <BookingPanel />
      {/* With a queue, its own panel asks that. */}
      {asSet?.vertical === 'service' && !hasQueue && <PayTimingCard outlet={asSet} />}
      {outlet && <PageCards key={outlet.id} outletId={outlet.id} hasOwnPanel={outlet.vertical === 'fnb'} />}
    </>
  );
}

/** Where people also cook, their orders have a panel of their own. */
function PageCards({ outletId, hasOwnPanel }: { outletId: string; hasOwnPanel: boolean }) {
  const t = useT();
  const { answer, change } = useSiteSettings(outletId);
  // The rules don't need it.
  if (!answer) return null;
  const { settings, page_url } = answer;
  return (
    <>
      <PageAddress outletId={outletId} base={page_url} prefix="booking.set.page" />
      {!hasOwnPanel && (
        <>
          <SettingsCard icon={I.Globe} title={t('booking.set.web')}>
            <ToggleRow
              last
              label={t('booking.set.web.taking')}
              value={!settings.paused}
              onChange={(isOn) => change({ paused: !isOn })}
            />
          </SettingsCard>
          <ReasonsCard settings={settings} onChange={change} />
        </>
      )}
    </>
  );
}
