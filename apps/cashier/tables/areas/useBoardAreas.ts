import type { FloorTable } from '@meradin/wire/tables/tables';
import { useMemo } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { type BoardArea, groupBoardAreas } from './boardAreas';
import { useAreaOrder } from './useAreaOrder';

/** The areas of these tables in their order, named in the person's language where every language has a name. */
export function useBoardAreas(tables: readonly FloorTable[]): BoardArea[] {
  const t = useT();
  const order = useAreaOrder(tables[0]?.outlet_id);
  return useMemo(
    () => groupBoardAreas(tables, order, (key) => t(`tables.area.${key === 'vip' ? 'private' : key}`)),
    [tables, order, t],
  );
}
