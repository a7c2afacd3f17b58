import { createStore, useStore } from '../../platform/createStore';

/** The title of the settings page that is open inside another. */
const title = createStore<string | null>(null);
export const setSubPageTitle = (text: string | null) => title.set(text);
export const useSubPageTitle = () => useStore(title);
