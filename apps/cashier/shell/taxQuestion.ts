import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { createStore, useStore } from '../platform/createStore';

/** Who has opened a business on this device and wasn't asked about its taxes yet. */
const DUE_KEY = 'meradin.cashier.taxQuestionDue.v1';

const isOpen = createStore(false);

export const useTaxQuestionOpen = () => useStore(isOpen);
export const openTaxQuestion = () => isOpen.set(true);
export const closeTaxQuestion = () => isOpen.set(false);

export function askTaxesAtFirstSignIn(userId: string): void {
  try {
    setStringSync(DUE_KEY, userId);
  } catch (error) {
    console.warn('shell: the empty till asks for the taxes instead', error);
  }
}

export const isTaxQuestionDue = (userId: string): boolean => getStringSync(DUE_KEY) === userId;
export const endTaxQuestionDue = () => deleteSync(DUE_KEY);
