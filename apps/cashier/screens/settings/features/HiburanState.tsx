/*
 * Says how many categories have a rate in use at the outlet, or in gold that there are none yet.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useT } from '../../../i18n/I18nProvider';
import { useRatesInUse } from '../hiburan/useRatesInUse';
import { FeatureState } from './FeatureState';

export function HiburanState({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const taxed = useRatesInUse(outlet).length;
  return taxed > 0 ? (
    <FeatureState>{t('fitur.categoriesTpl', { n: taxed })}</FeatureState>
  ) : (
    <FeatureState isMissing>{t('hiburan.none')}</FeatureState>
  );
}
