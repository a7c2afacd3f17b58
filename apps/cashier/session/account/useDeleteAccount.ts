import { useState } from 'react';
import { isOfflineConfirmed } from '../../api/online/onlineStatus';
import { syncNow } from '../../api/outbox/drain';
import { ownPendingCount } from '../../api/outbox/queue/counts';
import { type DeletionFailure, deleteOwnAccount } from '../../api/session/accountDeletion';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { useAttempt } from '../signin/useAttempt';
import { applyPinKey, isFull } from './pinEntry';

const FAILURE_KEYS: Record<DeletionFailure, string> = {
  current_pin_wrong: 'account.delete.wrongPin',
  pin_required: 'account.delete.pinRequired',
  rate_limited: 'account.delete.rateLimited',
  network: 'account.delete.needsConnection',
  refused: 'account.delete.failed',
};

/** First the person agrees, then shows the PIN. `onDeleted` leaves the account that is no more. */
export function useDeleteAccount(onDeleted: () => Promise<void>) {
  const t = useT();
  const toast = useToast();
  const [step, setStep] = useState<'read' | 'pin'>('read');
  const [agreed, setAgreed] = useState(false);
  const [pin, setPin] = useState('');
  const [problem, setProblem] = useState<string | null>(null);
  const { busy, attempt } = useAttempt();

  const notAgreed = () => {
    if (isOfflineConfirmed()) return 'account.delete.needsConnection';
    return agreed ? null : 'account.delete.mustAcknowledge';
  };

  /** Without the account nobody could send it any more. */
  async function hasUnsentWork(): Promise<boolean> {
    if ((await ownPendingCount()) === 0) return false;
    await syncNow();
    return (await ownPendingCount()) > 0;
  }

  async function remove(): Promise<string | null> {
    const obstacle = notAgreed() ?? (isFull(pin) ? null : 'account.delete.pinRequired');
    if (obstacle) return obstacle;
    if (await hasUnsentWork()) return 'account.delete.unsent';
    try {
      await deleteOwnAccount({ pin });
    } catch (failure) {
      const reason = (failure as Error).message as DeletionFailure;
      if (reason === 'current_pin_wrong') setPin('');
      return FAILURE_KEYS[reason];
    }
    toast.show(t('account.delete.done'), { tone: 'success' });
    await onDeleted();
    return null;
  }

  return {
    step,
    agreed,
    pin,
    busy,
    error: problem && t(problem),
    agree() {
      setProblem(null);
      setAgreed(!agreed);
    },
    goOn() {
      const obstacle = notAgreed();
      setProblem(obstacle);
      if (!obstacle) setStep('pin');
    },
    goBack() {
      setProblem(null);
      setPin('');
      setStep('read');
    },
    press(key: string) {
      setProblem(null);
      setPin((typed) => applyPinKey(typed, key));
    },
    confirm: () =>
      attempt(async () => {
        setProblem(null);
        setProblem(await remove());
      }),
  };
}
