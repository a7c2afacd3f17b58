/*
 * Sums up the pre-order terms of an outlet for its row.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useTitipanSettings } from '../../../api/titipan/useTitipanSettings';
import { useT } from '../../../i18n/I18nProvider';
import { preorderSettingsSummary, USUAL_TERMS } from '../../../preorder/terms/preorderTerms';
import { FeatureState } from './FeatureState';

/** How much is paid ahead, and when the goods come. */
export function PreorderState({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const settings = useTitipanSettings(outlet.id);
  // The outlet's own settings are spread last and so win over `USUAL_TERMS`; until they are there,
  // nothing is drawn.
  return (
    settings && <FeatureState>{preorderSettingsSummary({ ...USUAL_TERMS, ...settings }, t)}</FeatureState>
  );
}
