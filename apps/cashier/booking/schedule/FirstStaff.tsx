/*
 * Offers a button that opens the sheet for a new staff member, but only to somebody who may manage
 * staff and while the till's outlet is known.
 */
import { useState } from 'react';
import { refreshBookingsToday } from '../../api/booking/bookings';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { StaffSheet } from '../../service/people/StaffSheet';
import { useCan } from '../../session/permissions/useCan';

/** Nobody can be booked while nobody serves: whoever may adds the first person from here. */
export function FirstStaff() {
  const t = useT();
  const mayAdd = useCan('service.staff.manage');
  const outletId = useTillOutlet()?.id;
  const [adds, setAdds] = useState(false);
  // Must stay below the hooks, which React needs in the same order at every drawing.
  if (!mayAdd || !outletId) return null;
  // Refreshes after every closing, since it isn't told whether anybody was added.
  const close = () => {
    setAdds(false);
    refreshBookingsToday(outletId);
  };
  return (
    <>
      <GhostButton icon={I.Plus} onPress={() => setAdds(true)}>
        {t('staff.add')}
      </GhostButton>
      {adds && <StaffSheet person={null} outletId={outletId} onClose={close} />}
    </>
  );
}
