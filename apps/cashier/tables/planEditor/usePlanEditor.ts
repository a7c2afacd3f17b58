/*
 * Gives the editor the room of the open area and every operation on it. The room is not held in
 * state but derived from the latest plan and the stored draft; an edit works out a whole new room
 * and passes it to `put`, which writes it to that draft. Only the wanted area, the selection and a
 * pending text question are React state. What is being dragged lies in a store of its own, filled
 * on each move and read once on the drop.
 */
import {
  movedItem,
  reshapedTable,
  resizedFixture,
  turnedItem,
  withoutItem,
} from '@meradin/domain/floorplan/changes';
import {
  placeFixture,
  type RoomTable,
  type Spot,
  tableItemId,
  withTable,
} from '@meradin/domain/floorplan/placing';
import {
  type FixtureItem,
  isTable,
  type PlanItem,
  type Room,
  type TableItem,
  type TableShape,
} from '@meradin/domain/floorplan/plan';
import { planScale } from '@meradin/domain/floorplan/rooms';
import type { FloorTable } from '@meradin/wire/tables/tables';
import { useMemo, useRef, useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { secureUuidV4 } from '../../platform/random';
import { boardAreaKey, OTHER_AREA } from '../areas/areaKeys';
import { useBoardAreas } from '../areas/useBoardAreas';
import { loadAreaTab } from '../board/boardPrefs';
import { usePlanDoc } from '../plan/usePlanDoc';
import { carriedTo, newCarrying } from './carry';
import type { DragHandlers } from './Draggable';
import { changeDraft, dropWork, roomOfWork, undoChange, usePlanWork } from './planWork';

export type PlanEditing = ReturnType<typeof usePlanEditor>;

/** The open room and all that can be done in it. */
export function usePlanEditor(
  outletId: string,
  tables: readonly FloorTable[],
  box: { w: number; h: number },
) {
  const t = useT();
  const toast = useToast();
  const work = usePlanWork(outletId, usePlanDoc(outletId));
  const standing = useMemo(() => tables.filter(({ archived_at }) => !archived_at), [tables]);
  const areas = useBoardAreas(standing);
  const { seats } = work.draft;
  const tablesByArea = useMemo(() => {
    const byId = new Map(standing.map((table) => [table.id, table]));
    return new Map(
      areas.map(({ key, ids }): [string, RoomTable[]] => [
        key,
        ids.flatMap((id) => {
          // Ids without a standing table are left out. Seats from the draft win, even 0: stored 2
          // and drafted 6 gives 6.
          const table = byId.get(id);
          return table ? { id, code: table.code, seats: seats[id] ?? table.seats ?? 0 } : [];
        }),
      ]),
    );
  }, [areas, standing, seats]);
  const [wanted, openArea] = useState(() => loadAreaTab(outletId));
  // If the wanted area is gone, the first one opens instead. `wanted` stays as it is, so the area
  // opens again should it come back.
  const area = (areas.find(({ key }) => key === wanted) ?? areas[0])?.key ?? OTHER_AREA;
  const { room, unplaced, saved } = useMemo(
    () => roomOfWork(work, area, tablesByArea),
    [work, area, tablesByArea],
  );
  const scale = planScale(box, room, 'contain');
  const [chosenId, choose] = useState<string | null>(null);
  // Looked up on each render, so an item that undo has taken away is no longer chosen, though its
  // id is still kept.
  const chosen = room.items.find(({ id }) => id === chosenId) ?? null;
  // Made once per mount. The hook does not subscribe to it, so a moving finger does not render the
  // whole editor.
  const [carrying] = useState(newCarrying);
  // Null means no question; an empty object means a label was pressed and has no spot yet.
  const [asksText, askText] = useState<{ to?: Spot } | null>(null);

  const tableOf = (id: string) => tablesByArea.get(area)?.find((table) => table.id === id);
  const tableAt = (item: PlanItem) => (isTable(item) ? tableOf(item.tableId) : undefined);
  // Null stands for no space: the draft stays and a warning shows. It builds on the `work` of this
  // render, so a second call from the same render would overwrite the first. Whatever belongs
  // together must go in one call, which also makes it one undo step.
  const put = (next: Room | null, more?: { seats: typeof seats }) => {
    if (next) changeDraft(work, { rooms: { ...work.draft.rooms, [area]: next }, ...more });
    else toast.show(t('planEditor.full'), { tone: 'warn' });
    return next !== null;
  };
  const placeTable = (table: RoomTable, shape: TableShape, to?: Spot) => {
    if (put(withTable(room, table, shape, to))) choose(tableItemId(table.id));
  };
  const addFixture = (kind: FixtureItem['kind'], text: string, to?: Spot) => {
    const id = secureUuidV4();
    if (put(placeFixture(room, kind, id, text, to))) choose(id);
  };
  // A table that is not in the open area is ignored, and a label waits for its text before
  // anything is placed.
  const place = (item: PlanItem, to?: Spot) => {
    const table = tableAt(item);
    if (isTable(item)) table && placeTable(table, item.shape, to);
    else if (item.kind === 'label') askText({ to });
    else addFixture(item.kind, '', to);
  };
  const remove = (item: PlanItem) => {
    put(withoutItem(room, item.id));
    choose(null);
  };
  const isPlaced = ({ id }: PlanItem) => room.items.some((item) => item.id === id);

  const dragOf = (item: PlanItem): DragHandlers => ({
    onMove: (at) => carrying.set(carriedTo(room, scale, item, at)),
    onCancel: () => carrying.set(null),
    onDrop: () => {
      // Read before the store is cleared, as the landing spot is known only there.
      const carried = carrying.get();
      carrying.set(null);
      if (!carried) return;
      const { spot, isOutside } = carried;
      if (!isPlaced(item)) {
        if (spot) place(item, spot);
        return;
      }
      // Only a placed item can be removed by carrying it out; a new one dropped outside was
      // already ignored above.
      if (isOutside) return remove(item);
      choose(item.id);
      // Let go where it stood, the item is only selected, and no empty undo step is added.
      if (spot && (spot.x !== item.x || spot.y !== item.y)) put(movedItem(room, item.id, spot));
    },
  });

  // Refreshed on each render, so that an `addTable` kept from an earlier render still works on the
  // current room and draft.
  const latest = useRef({ room, area, saved, placeTable });
  latest.current = { room, area, saved, placeTable };

  return {
    work,
    standing,
    areas,
    tablesByArea,
    area,
    // The selection belongs to the room that is being left.
    openArea: (key: string) => {
      openArea(key);
      choose(null);
    },
    room,
    unplaced,
    scale,
    chosen,
    choose,
    carrying,
    tableOf,
    tableAt,
    dragOf,
    place,
    remove,
    undo: () => undoChange(work),
    drop: dropWork,
    turn: (item: PlanItem) => void put(turnedItem(room, item)),
    shape: (item: TableItem, shape: TableShape) =>
      void put(reshapedTable(room, item, shape, tableAt(item)?.seats ?? 0)),
    // Shape and seats go in as one change, so a single undo takes back both.
    seat: (item: TableItem, count: number) =>
      void put(reshapedTable(room, item, item.shape, count), { seats: { ...seats, [item.tableId]: count } }),
    // Null is dropped here without the warning that `put` would show.
    resize: (item: FixtureItem, step: 1 | -1) => {
      const next = resizedFixture(room, item, step);
      if (next) put(next);
    },
    asksText: asksText !== null,
    forgetText: () => askText(null),
    // Uses the spot remembered when the label was dropped; after a press it is undefined.
    writeText: (text: string) => {
      addFixture('label', text, asksText?.to);
      askText(null);
    },
    /** One that was just made stands in the room at once. In one that nobody has changed it does so by itself. */
    addTable: (table: FloorTable) => {
      const now = latest.current;
      if (!now.saved || boardAreaKey(table.area) !== now.area) return;
      const { id, code, seats: count = 0 } = table;
      // Square whatever the seats, unlike tables from the shelf, whose shape follows from their
      // number.
      now.placeTable({ id, code, seats: count }, 'square');
    },
  };
}
