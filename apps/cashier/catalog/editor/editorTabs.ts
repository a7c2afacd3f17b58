import type { ComponentType } from 'react';
import type { ItemEditing } from './editorStore';
import { InfoTab } from './info/InfoTab';
import { PriceTab } from './price/PriceTab';

export interface EditorTab {
  id: string;
  labelKey: string;
  component: ComponentType;
  /** Left out: for every item, also one that is yet to be made. */
  isOffered?: (editing: ItemEditing) => boolean;
  /** Leads on to it from an item that was just made. */
  nextKey?: string;
}

/** In this order, one line for each. */
export const editorTabs: readonly EditorTab[] = [
  { id: 'info', labelKey: 'catalogItemEditor.tab.info', component: InfoTab },
  {
    id: 'price',
    labelKey: 'catalogItemEditor.tab.price',
    component: PriceTab,
    nextKey: 'catalogItemEditor.created.price',
  },
];

export const visibleTabs = (editing: ItemEditing): EditorTab[] =>
  editorTabs.filter(({ isOffered }) => !isOffered || isOffered(editing));
