import { useT } from '../../i18n/I18nProvider';
import { LoadingSplash } from '../../kit/LoadingSplash';
import { chooseWorkplace, findWorkplace, useWorkplaceSearch } from './findWorkplace';
import { PairingOfflinePanel } from './PairingOfflinePanel';
import { WorkplaceScreen } from './WorkplaceScreen';

/** Until the device works for an outlet. */
export function WorkplaceGate({ onSignOut }: { onSignOut: () => void }) {
  const t = useT();
  const search = useWorkplaceSearch();
  if (search.kind === 'looking') return <LoadingSplash label={t('workplace.looking')} />;
  if (search.kind === 'failed') {
    return (
      <PairingOfflinePanel
        reason={search.reason}
        onRetry={() => void findWorkplace()}
        onSignOut={onSignOut}
      />
    );
  }
  return <WorkplaceScreen list={search} onPick={chooseWorkplace} onSignOut={onSignOut} />;
}
