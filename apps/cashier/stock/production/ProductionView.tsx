import { useMemo, useState } from 'react';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { useRetype } from '../../kit/pad/useRetype';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { useStore } from '../../platform/createStore';
import { StockWork } from '../StockWork';
import { useStockRows } from '../useStockRows';
import { ProductionList } from './ProductionList';
import { ProductionPad } from './ProductionPad';
import { ProductionRuns } from './ProductionRuns';
import { productionDraft } from './productionDraft';
import { useProduction } from './useProduction';

/** What the business makes for itself, such as syrup or dough, and how much of it was made. */
export function ProductionView() {
  const t = useT();
  const isPhone = useIsPhone();
  const outletId = useTillPairing()?.outletId;
  const draft = useStore(productionDraft);
  const typing = useRetype<'text'>(draft?.variantId);
  const [query, setQuery] = useState('');
  const { known, error, reload } = useProduction(outletId, query);
  const rows = useStockRows();
  const onHand = useMemo(() => {
    const sizes = rows.flatMap((row) => row.sizes).filter(({ neverCounted }) => !neverCounted);
    return new Map(sizes.map(({ variantId, quantity }) => [variantId, quantity]));
  }, [rows]);
  const close = () => productionDraft.set((now) => (now?.isUnsure ? now : null));
  const runs = <ProductionRuns runs={known?.runs ?? []} onUndone={reload} />;
  return (
    <StockWork
      title={t('stock.place.production')}
      pane={
        draft && (
          <ProductionPad
            key={draft.variantId}
            draft={draft}
            typing={typing}
            onHand={onHand}
            onClose={close}
            onDone={reload}
          />
        )
      }
      paneLabel={t('stock.place.production')}
      onClose={close}
      idle={runs}
    >
      <ProductionList
        known={known}
        error={error}
        query={query}
        onHand={onHand}
        onQuery={setQuery}
        onRetry={reload}
        chosenId={draft?.variantId}
      >
        {isPhone && runs}
      </ProductionList>
    </StockWork>
  );
}
