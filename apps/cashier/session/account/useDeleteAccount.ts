/*
 * Leads through deleting one's own account: agreement at "read", then proof at "proof". Both kinds
 * of proof end in remove, which checks the connection and the agreement, then unsent work, and
 * only then asks for the deletion. It returns the label key of the first obstacle or null, and
 * confirm puts that into problem, which is translated on render.
 */
import type { DeleteAccount } from '@meradin/wire/session/accountDeletion';
import { useState } from 'react';
import { isOfflineConfirmed } from '../../api/online/onlineStatus';
import { syncNow } from '../../api/outbox/drain';
import { ownUnsentCount } from '../../api/outbox/queue/counts';
import { type DeletionFailure, deleteOwnAccount } from '../../api/session/accountDeletion';
import { useT } from '../../i18n/I18nProvider';
import { useAttempt } from '../../kit/load/useAttempt';
import { useToast } from '../../kit/toast/useToast';

const FAILURE_KEYS: Record<DeletionFailure, string> = {
  wrong_password: 'account.delete.wrongPassword',
  wrong_code: 'pinReset.err.invalidCode',
  rate_limited: 'account.delete.rateLimited',
  network: 'account.delete.needsConnection',
  refused: 'account.delete.failed',
};

/**
 * First the person agrees, then proves that the account is theirs. A PIN wouldn't do: whoever manages the staff may
 * set it anew. `onDeleted` leaves the account that is no more.
 */
export function useDeleteAccount(onDeleted: () => Promise<void>) {
  const t = useT();
  const toast = useToast();
  const [step, setStep] = useState<'read' | 'proof'>('read');
  const [agreed, setAgreed] = useState(false);
  const [password, setPassword] = useState('');
  const [problem, setProblem] = useState<string | null>(null);
  const { busy, attempt } = useAttempt();

  const notAgreed = () => {
    // Asked first, so a till that is offline names the connection even when the box isn't ticked
    // either.
    if (isOfflineConfirmed()) return 'account.delete.needsConnection';
    return agreed ? null : 'account.delete.mustAcknowledge';
  };

  /** Without the account nobody could send it any more. */
  async function hasUnsentWork(): Promise<boolean> {
    if ((await ownUnsentCount()) === 0) return false;
    // One attempt to send what is waiting; whatever is still counted afterwards blocks the
    // deletion.
    await syncNow();
    return (await ownUnsentCount()) > 0;
  }

  async function remove(proof: DeleteAccount): Promise<string | null> {
    // Checked again although goOn did so, since the connection may have gone in the meantime.
    const obstacle = notAgreed();
    if (obstacle) return obstacle;
    if (await hasUnsentWork()) return 'account.delete.unsent';
    try {
      await deleteOwnAccount(proof);
    } catch (failure) {
      const reason = (failure as Error).message as DeletionFailure;
      // Other failures say nothing against the password, so it stays for the next try.
      if (reason === 'wrong_password') setPassword('');
      return FAILURE_KEYS[reason];
    }
    toast.show(t('account.delete.done'), { tone: 'success' });
    await onDeleted();
    return null;
  }

  const confirm = (proof: DeleteAccount) =>
    attempt(async () => {
      // Takes the old message away before the waiting begins.
      setProblem(null);
      setProblem(await remove(proof));
    });

  return {
    step,
    agreed,
    password,
    busy,
    error: problem && t(problem),
    agree() {
      setProblem(null);
      setAgreed(!agreed);
    },
    goOn() {
      const obstacle = notAgreed();
      setProblem(obstacle);
      if (!obstacle) setStep('proof');
    },
    goBack() {
      setProblem(null);
      // The password is dropped on the way back, while the agreement stays ticked.
      setPassword('');
      setStep('read');
    },
    type(text: string) {
      setProblem(null);
      setPassword(text);
    },
    confirm: () => (password ? confirm({ current_password: password }) : Promise.resolve()),
    confirmWithCode: confirm,
  };
}
