import type { SavedRentalSetupDraft } from '@meradin/wire/rental/rentalConfig';
import { useEffect, useState } from 'react';
import { fetchSetupDraft } from '../../api/rental/rentalConfig';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { useCan } from '../../session/permissions/useCan';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { NoticeRow } from '../board/NoticeRow';
import { bannerStep } from './wizardModel';

/** Whoever stopped in the middle of setting up a rental finds the way back. */
export function SetupBanner({ outletId }: { outletId: string }) {
  const t = useT();
  const mayManage = useCan('rental.config.manage');
  const [saved, setSaved] = useState<SavedRentalSetupDraft | null>(null);
  useEffect(() => {
    if (!mayManage) return undefined;
    let isWanted = true;
    fetchSetupDraft(outletId).then(
      (found) => isWanted && setSaved(found),
      () => undefined,
    );
    return () => {
      isWanted = false;
    };
  }, [outletId, mayManage]);
  const step = saved?.draft ? bannerStep(saved, mayManage) : null;
  if (step === null) return null;
  return (
    <NoticeRow text={t('rental.notice.unfinishedTpl', { n: step })}>
      <GhostButton onPress={() => requestSettingsPanel('rental')}>{t('rental.notice.goOn')}</GhostButton>
    </NoticeRow>
  );
}
