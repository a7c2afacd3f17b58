import { useEffect, useState } from 'react';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { GateChip } from '../gate/GateBar';
import { SwitchWorkplaceSheet } from './SwitchWorkplaceSheet';
import { fetchWorkplaces, isChoosable } from './workplaces';

/** At the gate, for accounts with more than one outlet. */
export function SwitchOutletChip({ iconOnly }: { iconOnly?: boolean }) {
  const t = useT();
  const online = useOnlineStatus() === 'online';
  const [offered, setOffered] = useState(false);
  const [open, setOpen] = useState(false);
  useEffect(() => {
    if (!online) return;
    let isGone = false;
    fetchWorkplaces().then(
      (workplaces) => {
        const places = workplaces.filter(isChoosable).flatMap(({ outlets }) => outlets);
        if (!isGone) setOffered(places.length > 1);
      },
      () => undefined,
    );
    return () => {
      isGone = true;
    };
  }, [online]);
  if (!offered) return null;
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
