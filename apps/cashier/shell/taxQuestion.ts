/*
 * Shares one flag, closed at first, between whatever opens, closes and watches the question.
 */
import { createStore, useStore } from '../platform/createStore';

const isOpen = createStore(false);

export const useTaxQuestionOpen = () => useStore(isOpen);
export const openTaxQuestion = () => isOpen.set(true);
export const closeTaxQuestion = () => isOpen.set(false);
