import { useEffect, useState } from 'react';
import { fetchSiteSettings } from '../../api/guests/siteRequests';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { BookingPanel } from '../../booking/settings/BookingPanel';
import { PageAddress } from '../../siteRequests/settings/PageAddress';

/** The rules of appointments, and the page on which customers ask for one by themselves. */
export function BookingSettings() {
  const outletId = useTillOutlet()?.id;
  const [base, setBase] = useState<string | null>(null);
  useEffect(() => {
    if (!outletId) return;
    // The rules don't need it.
    fetchSiteSettings(outletId).then(
      ({ page_url }) => setBase(page_url),
      () => undefined,
    );
  }, [outletId]);
  return (
    <>
      <BookingPanel />
      {outletId && base !== null && <PageAddress outletId={outletId} base={base} prefix="booking.set.page" />}
    </>
  );
}
