import { useEffect } from 'react';
import { getPairing } from '../../api/device/pairing';
import { hostManagerQuestions, useAskedManager } from './askManager';
import { ManagerPinSheet } from './ManagerPinSheet';
import { useManagers } from './useManagers';

/** Where `askManager` shows its sheet. */
export function AskedManager() {
  const asked = useAskedManager();
  useEffect(hostManagerQuestions, []);
  return asked && <Asked {...asked} />;
}

/** Mounted with the question, so that a manager who began to work here a moment ago can answer it, too. */
function Asked({ question, answer }: NonNullable<ReturnType<typeof useAskedManager>>) {
  return (
    <ManagerPinSheet
      {...question}
      open
      managers={useManagers(question.capability)}
      outletId={getPairing()?.outletId ?? ''}
      onAccepted={answer}
      onCancel={() => answer(null)}
    />
  );
}
