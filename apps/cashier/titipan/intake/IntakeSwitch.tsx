import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { useToast } from '../../kit/toast/useToast';
import { setIntake, useHasIntake, useIsIntake } from './intakeMode';

/** Sold at once, or left here and fetched later. Nothing where nobody leaves anything. */
export function IntakeSwitch({ fullWidth }: { fullWidth?: boolean }) {
  const t = useT();
  const toast = useToast();
  const hasIntake = useHasIntake();
  const isIntake = useIsIntake();
  if (!hasIntake) return null;
  return (
    <SegmentedTabs
      fullWidth={fullWidth}
      segments={[
        { id: 'direct', label: t('titipanForm.direct') },
        { id: 'titipan', label: t('titipanForm.leave') },
      ]}
      value={isIntake ? 'titipan' : 'direct'}
      onChange={(id) => {
        const why = setIntake(id === 'titipan');
        if (why) toast.show(t(`titipanForm.atOnce.${why}`), { tone: 'warn', wrap: true });
      }}
    />
  );
}
