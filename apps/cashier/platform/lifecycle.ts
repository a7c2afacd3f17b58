import { AppState } from 'react-native';

function on(wanted: 'active' | 'background', listener: () => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === wanted) listener();
  });
  return () => subscription.remove();
}

/** Whether people see the application. Each subscription returns the function that ends it. */
export const lifecycle = {
  isForeground: (): boolean => AppState.currentState !== 'background',
  onForeground: (listener: () => void) => on('active', listener),
  /** Often the last code that runs before the system ends the application: save without waiting for anything. */
  onBackground: (listener: () => void) => on('background', listener),
};
