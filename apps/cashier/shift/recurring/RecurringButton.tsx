import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useCan } from '../../session/permissions/useCan';
import { RecurringSheet } from './RecurringSheet';

/** The way to what is spent again and again, for whoever plans it; without an outlet, to that of all. */
export function RecurringButton({ outletId }: { outletId: string | undefined }) {
  const t = useT();
  const [isOpen, setOpen] = useState(false);
  const mayPlan = useCan('expense.plan.manage');
  if (!mayPlan) return null;
  return (
    <>
      <GhostButton testID="recurring-open" icon={I.Calendar} onPress={() => setOpen(true)}>
        {t('recurring.title')}
      </GhostButton>
      {isOpen && <RecurringSheet outletId={outletId} onClose={() => setOpen(false)} />}
    </>
  );
}
