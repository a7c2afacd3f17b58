import type { ProductionRun } from '@meradin/wire/stock/recipes';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { refreshInventoryLevelsCache } from '../../api/stock/inventoryLevels';
import { undoProduction } from '../../api/stock/recipes';
import { amountText } from '../../catalog/editor/recipe/ingredient';
import { useT } from '../../i18n/I18nProvider';
import { useAttempt } from '../../kit/load/useAttempt';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';

/** What was mistyped goes off the shelf again, and all that it took comes back. */
export function useUndoProduction(onDone: () => void) {
  const t = useT();
  const toast = useToast();
  const { isOffered, run: guard } = useGuarded('inventory.adjust');
  const { attempt } = useAttempt({ inToast: true });
  const outletId = useTillPairing()?.outletId;
  const undo = (run: ProductionRun, name: string) =>
    guard(
      (approval) =>
        attempt(async () => {
          await undoProduction(run, approval?.token);
          if (outletId) void refreshInventoryLevelsCache(outletId);
          toast.show(t('production.undoneTpl', { name }));
          onDone();
        }),
      { title: t('production.undo'), subtitle: `${name} · ${amountText(run.quantity, run.unit_label)}` },
    );
  return { isOffered, undo };
}
