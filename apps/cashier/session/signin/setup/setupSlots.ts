import type { ComponentType } from 'react';
import { createStore } from '../../../platform/createStore';
import type { TypePick } from './TypePicker';

/** What the sign-up shows of subjects that lie above it. They put it here at start-up. */
export const setupSlots: {
  /** The receipt that the business of `newBusiness` will print. */
  Preview: ComponentType | null;
} = { Preview: null };

/** What a new owner has said so far. */
export const newBusiness = createStore<{ pick: TypePick; name: string }>({
  pick: { group: 'fnb', type: '' },
  name: '',
});
