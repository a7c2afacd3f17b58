import { useEffect } from 'react';
import { takeStaffWriteNotApplied, useStaffWritesNotApplied } from '../../api/team/notAppliedStaffWrites';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';

/** What was changed here without a connection, and by somebody else after that: theirs stands. */
export function useLostStaffChanges(): void {
  const t = useT();
  const toast = useToast();
  const lost = useStaffWritesNotApplied();
  useEffect(() => {
    for (const [id, name] of lost)
      if (takeStaffWriteNotApplied(id))
        toast.show(t('staff.changedSinceTpl', { name }), {
          tone: 'warn',
          ms: 10_000,
          wrap: true,
          kind: 'mustAct',
        });
  }, [lost, t, toast]);
}
