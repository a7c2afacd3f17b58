import { useEffect, useState } from 'react';
import { fetchSiteSettings } from '../../api/guests/siteRequests';
import { PageAddress } from '../../siteRequests/settings/PageAddress';

/** Where customers ask for an appointment by themselves. */
export function BookingPage({ outletId }: { outletId: string }) {
  const [base, setBase] = useState<string | null>(null);
  useEffect(() => {
    // The rest of the settings doesn't need it.
    fetchSiteSettings(outletId).then(
      ({ page_url }) => setBase(page_url),
      () => undefined,
    );
  }, [outletId]);
  return base === null ? null : <PageAddress outletId={outletId} base={base} texts="booking.set" />;
}
