/*
 * Draws an item of the plan as a table or a fixture at its size in pixels, for the room and for
 * the finger alike, so that a thing looks the same while it is carried.
 */
import type { RoomTable } from '@meradin/domain/floorplan/placing';
import { isTable, type PlanItem } from '@meradin/domain/floorplan/plan';
import { FixtureFace } from '../plan/FixtureFace';
import { TableFace } from '../plan/TableFace';

/** A thing of the room to scale, without anybody sitting there. */
export function ItemFace(props: { item: PlanItem; table?: RoomTable; scale: number; isChosen?: boolean }) {
  const { item, table, scale, isChosen } = props;
  const size = { width: item.w * scale, height: item.h * scale };
  if (!isTable(item)) return <FixtureFace item={item} {...size} isChosen={isChosen} />;
  // Without a record the table is still drawn, with no code and no seats. The tone is fixed, as
  // the editor shows no state of the board.
  return (
    <TableFace
      code={table?.code ?? ''}
      seats={table?.seats ?? 0}
      shape={item.shape}
      {...size}
      tone="free"
      isChosen={isChosen}
    />
  );
}
