import type { BusinessGroup } from '@meradin/domain/outlet/businessType';
import type { ComponentType } from 'react';
import { createStore } from '../../../platform/createStore';

export interface TypePictureProps {
  /** A slug or an own word. */
  type: string;
  isShop?: boolean | undefined;
  size: number;
}

/** What the sign-up shows that lies above it or comes later. It is put here at start-up. */
export const setupSlots: {
  /** The receipt that the business of `newBusiness` will print. */
  Preview: ComponentType | null;
  loadPicture: (() => Promise<ComponentType<TypePictureProps>>) | null;
} = { Preview: null, loadPicture: null };

export interface TypePick {
  group: BusinessGroup;
  /** A slug of the list or an own word; "" until the owner has chosen. */
  type: string;
}

/** What a new owner has said so far. */
export const newBusiness = createStore<{ pick: TypePick; name: string }>(
  {
    pick: { group: 'fnb', type: '' },
    name: '',
  },
  'device',
);
