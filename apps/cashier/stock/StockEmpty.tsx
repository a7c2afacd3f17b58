import { detailsOpen } from '../catalog/editor/detailsOpen';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';
import { NothingYet } from '../kit/notice/NothingYet';
import { useCan } from '../session/permissions/useCan';
import { openView } from '../shell/currentView';

/** Nothing is counted yet, which is switched on item by item. */
export function StockEmpty() {
  const t = useT();
  const mayEdit = useCan('menu.item.edit');
  return (
    <NothingYet icon={I.Box} title={t('stock.empty')}>
      {mayEdit && (
        <GhostButton
          onPress={() => {
            // There stands the switch.
            detailsOpen.set(true);
            openView('menu');
          }}
        >
          {t('stock.toItems')}
        </GhostButton>
      )}
    </NothingYet>
  );
}
