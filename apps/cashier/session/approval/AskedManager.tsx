import { useEffect } from 'react';
import { getPairing } from '../../api/device/pairing';
import { hostManagerQuestions, useAskedManager } from './askManager';
import { ManagerPinSheet } from './ManagerPinSheet';
import { useManagers } from './useManagers';

/** Where `askManager` shows its sheet. */
export function AskedManager() {
  const asked = useAskedManager();
  const managers = useManagers(asked?.question.capability);
  useEffect(hostManagerQuestions, []);
  return (
    <ManagerPinSheet
      {...asked?.question}
      open={asked !== null}
      managers={managers}
      outletId={getPairing()?.outletId ?? ''}
      onAccepted={(approval) => asked?.answer(approval)}
      onCancel={() => asked?.answer(null)}
    />
  );
}
