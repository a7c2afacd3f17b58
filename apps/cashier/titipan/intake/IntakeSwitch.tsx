/*
 * Two tabs that switch the till between direct sale and intake; the mode itself is kept behind the
 * intakeMode hooks, not here.
 */
import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { useChooseIntake, useHasIntake, useIsIntake } from './intakeMode';

/** Sold at once, or left here and fetched later. Nothing where nobody leaves anything. */
export function IntakeSwitch({ fullWidth }: { fullWidth?: boolean }) {
  const t = useT();
  const choose = useChooseIntake();
  const hasIntake = useHasIntake();
  const isIntake = useIsIntake();
  // Stands after the hooks, since React needs the same hooks to run on each render.
  if (!hasIntake) return null;
  return (
    <SegmentedTabs
      fullWidth={fullWidth}
      segments={[
        { id: 'direct', label: t('titipanForm.direct') },
        { id: 'titipan', label: t('titipanForm.leave') },
      ]}
      value={isIntake ? 'titipan' : 'direct'}
      onChange={(id) => choose(id === 'titipan')}
    />
  );
}
