/*
 * Keeps one notice in the inbox for as long as an identifier waits for proof, and opens the
 * account settings when it is pressed. The outer component decides who may see it, the inner one
 * pushes the notice and takes it away again. Nothing is drawn.
 */
import { useEffect } from 'react';
import { useSendsBy } from '../../api/session/me';
import { useT } from '../../i18n/I18nProvider';
import { dismiss, onNotificationOpened, pushNotification } from '../../shell/notices/notifications';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { useStaffSession } from '../staffSession';
import { canShowVerifyLater, identifierOf, verifyLaterRows } from './identifierActions';
import { useAccountIdentifiers } from './useAccountIdentifiers';
import { useOwnAccount } from './useOwnAccount';

/**
 * Shared by push and dismiss, so the cleanup removes just this notice.
 */
const ID = 'verify-contact';

/** Puts into the owner's inbox which number or address still has to be proven, and leads there. */
export function VerifyLaterReminder() {
  const kind = useOwnAccount()?.kind;
  const roleKey = useStaffSession()?.roleKey ?? null;
  // When the role or account no longer fits, Reminder unmounts, and its cleanup dismisses the
  // notice.
  return canShowVerifyLater(kind, roleKey) ? <Reminder /> : null;
}

function Reminder() {
  const t = useT();
  const { identifiers, reload } = useAccountIdentifiers();
  const sendsBy = useSendsBy();
  // Rows to "add" are passed over. The phone comes first: with both unproven, the e-mail is named
  // only after the phone is verified.
  const channel = verifyLaterRows(identifiers, sendsBy).find(({ action }) => action === 'verify')?.channel;
  const value = identifiers && channel ? identifierOf(identifiers, channel).value : '';

  useEffect(() => {
    if (!channel) return;
    pushNotification(
      {
        id: ID,
        kind: 'account',
        title: t(`account.ids.remind.${channel}`),
        body: t('account.ids.remind.bodyTpl', { value }),
        createdAt: Date.now(),
        action: { type: 'open_account' },
      },
      { fresh: false },
    );
    // Others at this till have no business with it.
    return () => dismiss(ID);
  }, [channel, value, t]);

  // Reloads as well, since the identifiers may have changed since they were read.
  useEffect(
    () =>
      onNotificationOpened(({ type }) => {
        if (type !== 'open_account') return;
        requestSettingsPanel('account');
        reload();
      }),
    [reload],
  );
  return null;
}
