import { useEffect } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { useIsOwner } from '../../session/permissions/useCan';
import { dismiss, pushNotification } from '../../shell/notices/notifications';
import { useHalalWarning } from './useHalalWarning';

const ID = 'halal-certificate';

/** Puts into the owner's inbox that the certificate ends soon, or has ended, and leads to its date. */
export function HalalReminder() {
  return useIsOwner() ? <Reminder /> : null;
}

function Reminder() {
  const t = useT();
  const warning = useHalalWarning();
  const [title, body] = warning ? [warning.text, t(`halalSheet.${warning.status}.body`)] : ['', ''];
  useEffect(() => {
    if (!title) return;
    pushNotification(
      {
        id: ID,
        kind: 'account',
        title,
        body,
        createdAt: Date.now(),
        action: { type: 'open_panel', panel: 'setup' },
      },
      { fresh: false },
    );
    // Others at this till have no business with it.
    return () => dismiss(ID);
  }, [title, body]);
  return null;
}
