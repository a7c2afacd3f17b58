import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import type { Sales } from './useSales';

/** For a receipt that another outlet has printed: its money can be given back here, too. */
export function LookElsewhere({ sales: { lookElsewhere } }: { sales: Sales }) {
  const t = useT();
  return (
    lookElsewhere && (
      <GhostButton icon={I.Store} onPress={lookElsewhere}>
        {t('tx.empty.outlets')}
      </GhostButton>
    )
  );
}
