import { useBoolPref } from '../api/outlet/settingsPrefs';
import { useKeepAwake } from '../platform/keepAwake';

/** Whoever works here doesn't wake the till up for each guest. Switched off, the device's own settings decide. */
export const useStaysLit = () => useBoolPref('display.keepAwake', true);

export function StaysLit() {
  const [isOn] = useStaysLit();
  return isOn && <Lit />;
}

function Lit() {
  useKeepAwake();
  return null;
}
