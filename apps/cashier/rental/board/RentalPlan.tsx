/*
 * Draws one area of a rental floor plan, with tabs for switching when there is more than one.
 * useBoardSections splits the tables into areas and holds the active one, which narrows the tables
 * passed to PlanBoard. PlanBoard then asks back by table id for each look, which comes from the
 * matching tile.
 */
import type { PlanDoc } from '@meradin/domain/floorplan/plan';
import { useMemo } from 'react';
import { View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { InTopBar } from '../../shell/tablet/InTopBar';
import { AreaTabRow } from '../../tables/board/AreaTabRow';
import { useBoardSections } from '../../tables/board/useBoardSections';
import type { BoardTable } from '../../tables/board/useTablesBoard';
import { PlanBoard } from '../../tables/plan/PlanBoard';
import { rentalLook } from './rentalLook';
import type { BoardTile } from './useRentalTiles';

/** One room as the owner has drawn it, with who plays and who eats where. */
export function RentalPlan(props: {
  outletId: string;
  plan: PlanDoc;
  tables: readonly BoardTable[];
  tiles: readonly BoardTile[];
  /** The others fade. */
  isShown: (tableId: string) => boolean;
  chosen: string | null;
  /**
   * Goes to PlanBoard as it is; the looks of the tiles are worked out from nowSec instead.
   */
  now: number;
  nowSec: number;
  onPick: (tableId: string) => void;
}) {
  const t = useT();
  const { outletId, plan, tables, tiles, isShown, chosen, now, nowSec, onPick } = props;
  const { areas, tabs, active, pickArea } = useBoardSections(outletId, tables, true);
  // With no area matching the active key the set is empty, so no table is placed.
  const places = useMemo(() => {
    const ids = new Set(areas.find(({ key }) => key === active)?.ids);
    return tables.filter(({ table }) => ids.has(table.id));
  }, [areas, active, tables]);
  const keys = useMemo(() => areas.map(({ key }) => key), [areas]);
  // A table without a tile gets undefined from lookOf, not a look of its own.
  const byId = new Map(tiles.map((tile) => [tile.tableId, tile]));
  return (
    <View style={{ flex: 1, minHeight: 0, gap: 12 }}>
      {tabs.length > 1 && (
        <InTopBar>
          <AreaTabRow tabs={tabs} active={active} onPick={pickArea} />
        </InTopBar>
      )}
      <PlanBoard
        plan={plan}
        area={active}
        areas={keys}
        places={places}
        lookOf={(id) => {
          const tile = byId.get(id);
          return tile && rentalLook(tile, nowSec, t);
        }}
        isShown={isShown}
        currentId={chosen}
        now={now}
        onPick={onPick}
      />
    </View>
  );
}
