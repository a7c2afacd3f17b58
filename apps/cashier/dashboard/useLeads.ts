import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useReportOutlet } from '../reports/sales/OutletChoice';
import { useCan } from '../session/permissions/useCan';
import { openView } from '../shell/currentView';
import type { AttentionItem } from './attentionItems';

/** Ways from here to where things are dealt with. The till shows only its own outlet's, and what the person may see. */
export function useLeads(): (place: AttentionItem['view']) => (() => void) | undefined {
  const own = useTillOutlet();
  const isOwn = useReportOutlet() === own?.id;
  const countsStock = useCan('inventory.adjust');
  return (place) => {
    if (!place || (place === 'stok' && !countsStock)) return undefined;
    return place === 'sinkron' || isOwn ? () => openView(place) : undefined;
  };
}
