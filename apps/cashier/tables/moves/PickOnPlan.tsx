import type { PlanDoc } from '@meradin/domain/floorplan/plan';
import { useMemo, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { useToast } from '../../kit/toast/useToast';
import { useBoardAreas } from '../areas/useBoardAreas';
import type { BoardTable } from '../board/useTablesBoard';
import { PlanBoard } from '../plan/PlanBoard';
import { pickerTablePickable } from '../states/pickerStatus';

/** The rooms as they are laid out, where a table is to be picked. */
export function PickOnPlan(props: {
  plan: PlanDoc;
  tables: readonly BoardTable[];
  current: string | null | undefined;
  onPick: (place: BoardTable) => void;
}) {
  const t = useT();
  const toast = useToast();
  const { height } = useWindowDimensions();
  const { tables, current } = props;
  const byId = useMemo(() => new Map(tables.map((place) => [place.table.id, place])), [tables]);
  const rows = useMemo(() => tables.map(({ table }) => table), [tables]);
  const areas = useBoardAreas(rows);
  const keys = useMemo(() => areas.map(({ key }) => key), [areas]);
  const [wanted, open] = useState<string | null>(null);
  const area =
    areas.find(({ key }) => key === wanted) ??
    areas.find(({ ids }) => current && ids.includes(current)) ??
    areas[0];
  const places = useMemo(() => area?.ids.flatMap((id) => byId.get(id) ?? []) ?? [], [area, byId]);
  if (!area) return null;
  const isPickable = (id: string) => {
    const place = byId.get(id);
    return place !== undefined && pickerTablePickable(place.status);
  };
  const pick = (id: string) => {
    const place = byId.get(id);
    if (place && isPickable(id)) props.onPick(place);
    else if (place) toast.show(t('tables.outOfOrderTpl', { code: place.table.code }), { tone: 'warn' });
  };
  return (
    <View style={{ height: Math.min(560, height * 0.62), gap: 12 }}>
      {areas.length > 1 && (
        <View style={{ flexDirection: 'row' }}>
          <SegmentedTabs
            segments={areas.map(({ key, label }) => ({ id: key, label: label || t('tables.area.lain') }))}
            value={area.key}
            onChange={open}
          />
        </View>
      )}
      <PlanBoard
        plan={props.plan}
        area={area.key}
        areas={keys}
        places={places}
        currentId={current}
        isShown={isPickable}
        now={clockNow()}
        onPick={pick}
      />
    </View>
  );
}
