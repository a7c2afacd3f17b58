/*
 * Offers a way to another outlet, as a chip that opens the switch sheet. It stays away until the
 * workplaces have been fetched and show that there is a choice.
 */
import { useState } from 'react';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { useFetched } from '../../kit/load/useFetched';
import { GateChip } from '../gate/GateBar';
import { SwitchWorkplaceSheet } from './SwitchWorkplaceSheet';
import { fetchWorkplaces, isChoosable } from './workplaces';

/** At the gate, for accounts with more than one outlet. */
export function SwitchOutletChip({ iconOnly }: { iconOnly?: boolean }) {
  const t = useT();
  const online = useOnlineStatus() === 'online';
  const [open, setOpen] = useState(false);
  const workplaces = useFetched(() => online && fetchWorkplaces(), [online]) ?? [];
  // Outlets are counted across businesses: two with one outlet each make 2, and the chip shows.
  // Before an answer the list is empty, 0 is less than 2, and nothing is drawn.
  if (workplaces.filter(isChoosable).flatMap(({ outlets }) => outlets).length < 2) return null;
  return (
    <>
      <GateChip
        label={t('gate.switchOutlet')}
        icon={I.Store}
        iconOnly={iconOnly}
        onPress={() => setOpen(true)}
      />
      <SwitchWorkplaceSheet open={open} onClose={() => setOpen(false)} />
    </>
  );
}
