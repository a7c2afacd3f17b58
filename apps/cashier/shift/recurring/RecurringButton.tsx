import { useState } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useCan } from '../../session/permissions/useCan';
import { RecurringSheet } from './RecurringSheet';

/** The way to what is spent again and again, for whoever plans it. */
export function RecurringButton({ outletId }: { outletId: string | undefined }) {
  const t = useT();
  const [isOpen, setOpen] = useState(false);
  const mayPlan = useCan('expense.plan.manage');
  const own = useTillOutlet()?.id ?? '';
  if (!mayPlan) return null;
  return (
    <>
      <GhostButton testID="recurring-open" icon={I.Calendar} onPress={() => setOpen(true)}>
        {t('recurring.title')}
      </GhostButton>
      {isOpen && <RecurringSheet outletId={outletId || own} onClose={() => setOpen(false)} />}
    </>
  );
}
