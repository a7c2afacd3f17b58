import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { DoneState } from '../account/DoneState';
import { PinSteps } from '../account/PinSteps';
import { pinEntryKey, pinEntryReady, startPinEntry } from '../account/pinEntry';
import { clearPinCache } from '../pinCache';
import { PasswordProof } from './PasswordProof';
import { PhoneProof } from './PhoneProof';

/** An owner who forgot the PIN makes a new one, and proves with their phone or password who they are. */
export function GatePinResetSheet({ ownerId, onClose }: { ownerId: string; onClose: () => void }) {
  const t = useT();
  const [entry, setEntry] = useState(() => startPinEntry('reset'));
  const [proof, setProof] = useState<'phone' | 'password'>('phone');
  const [done, setDone] = useState(false);
  const newPin = pinEntryReady(entry, 'reset') ? entry.next : null;

  async function finish() {
    // The old one must not open the till any more, with or without a connection.
    await clearPinCache(ownerId).catch(() => undefined);
    setDone(true);
  }

  let step = (
    <PinSteps entry={entry} mode="reset" onKey={(key) => setEntry((now) => pinEntryKey(now, key, 'reset'))} />
  );
  if (done) step = <DoneState done="saved" onEnd={onClose} />;
  else if (newPin && proof === 'password') step = <PasswordProof newPin={newPin} onDone={finish} />;
  else if (newPin) {
    step = <PhoneProof newPin={newPin} onDone={finish} onUsePassword={() => setProof('password')} />;
  }
  return (
    <ModalSheet onClose={onClose} title={t('pinReset.title')} icon={I.Lock}>
      {step}
    </ModalSheet>
  );
}
