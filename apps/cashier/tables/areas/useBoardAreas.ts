import type { FloorTable } from '@meradin/wire/tables/tables';
import { useCallback, useMemo } from 'react';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { tileAreaLabel } from './areaKeys';
import { type BoardArea, groupBoardAreas } from './boardAreas';
import { useAreaOrder } from './useAreaOrder';

/** An area as people read it, also where its name is one that every language has; empty without one. */
export function useAreaName(): (area: string | null | undefined) => string {
  const t = useT();
  return useCallback((area) => tileAreaLabel(area, (key) => nameOf(t, key)), [t]);
}

const nameOf = (t: Translate, key: string) => t(`tables.area.${key === 'vip' ? 'private' : key}`);

/** The areas of these tables in their order, named in the person's language where every language has a name. */
export function useBoardAreas(tables: readonly FloorTable[]): BoardArea[] {
  const t = useT();
  const order = useAreaOrder(tables[0]?.outlet_id);
  return useMemo(() => groupBoardAreas(tables, order, (key) => nameOf(t, key)), [tables, order, t]);
}
