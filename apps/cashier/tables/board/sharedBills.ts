import { createStore } from '../../platform/createStore';

/** By table: the bill of another one on which its guests play. Whoever rents out tables tells. */
export const sharedBills = createStore<Readonly<Record<string, string>>>({});
