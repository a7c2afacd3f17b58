import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { FloorTable } from '@meradin/wire/tables/tables';
import type { ComponentType } from 'react';
import type { IconComponent } from '../../kit/icons/I';
import type { BoardTable } from '../board/useTablesBoard';

export interface TableActionProps {
  place: BoardTable;
  tables: readonly BoardTable[];
  onClose: () => void;
}

/** Something that can be done at one table, offered in its sheet. */
export interface TableAction {
  id: string;
  icon: IconComponent;
  labelKey: string;
  /** What is done all evening has half a row, the rest a line further down. */
  isFrequent?: boolean;
  needs?: CapabilityKey;
  /** False hides it; by default it is always offered. */
  suits?: (place: BoardTable, tables: readonly BoardTable[]) => boolean;
  /** At the press itself, before the sheet opens. */
  onPress?: (place: BoardTable) => void;
  /** Missing where the press is all. */
  Sheet?: ComponentType<TableActionProps>;
}

export interface BoardActionProps {
  outletId: string;
  tables: readonly FloorTable[];
  onClose: () => void;
}

/** Something that concerns all tables, offered in the board's menu. */
export interface BoardAction {
  id: string;
  icon: IconComponent;
  labelKey: string;
  needs?: CapabilityKey;
  /** The settings have it in another form. */
  onlyOnBoard?: true;
  Sheet: ComponentType<BoardActionProps>;
}

let offered: { atTable: readonly TableAction[]; onBoard: readonly BoardAction[] } = {
  atTable: [],
  onBoard: [],
};

/** The lists stand in `screens/placeActions.ts`, since subjects above this one add to them. */
export const offerActions = (lists: typeof offered): void => {
  offered = lists;
};
export const offeredActions = () => offered;
