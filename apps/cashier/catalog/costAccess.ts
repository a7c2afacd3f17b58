import { useCan } from '../session/permissions/useCan';

export interface CostAccess {
  visible: boolean;
  editable: boolean;
}

/** What things cost the business is for those who see its sales. */
export function useCostAccess(): CostAccess {
  const visible = useCan('report.sales.view');
  const editable = useCan('menu.recipe.edit');
  return { visible, editable: visible && editable };
}
