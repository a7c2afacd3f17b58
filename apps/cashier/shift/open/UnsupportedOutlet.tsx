import { useState } from 'react';
import { SwitchWorkplaceSheet } from '../../session/workplace/SwitchWorkplaceSheet';
import { useCanSwitchWorkplace } from '../../session/workplace/useCanSwitchWorkplace';
import { UnsupportedOutletScreen } from '../../shell/UnsupportedOutletScreen';

/** Lets those who work elsewhere, too, take the device there. */
export function UnsupportedOutlet({ onSignOut }: { onSignOut: () => void }) {
  const canSwitch = useCanSwitchWorkplace();
  const [isSwitching, setSwitching] = useState(false);
  return (
    <>
      <UnsupportedOutletScreen
        onSwitch={canSwitch ? () => setSwitching(true) : undefined}
        onSignOut={onSignOut}
      />
      <SwitchWorkplaceSheet open={canSwitch && isSwitching} onClose={() => setSwitching(false)} />
    </>
  );
}
