function onVisibility(wanted: DocumentVisibilityState, listener: () => void): () => void {
  const check = () => {
    if (document.visibilityState === wanted) listener();
  };
  document.addEventListener('visibilitychange', check);
  return () => document.removeEventListener('visibilitychange', check);
}

export const lifecycle = {
  isForeground: (): boolean => document.visibilityState !== 'hidden',
  onForeground: (listener: () => void) => onVisibility('visible', listener),
  onBackground(listener: () => void): () => void {
    const endVisibility = onVisibility('hidden', listener);
    // A page that is closed or left while it is in front.
    addEventListener('pagehide', listener);
    return () => {
      endVisibility();
      removeEventListener('pagehide', listener);
    };
  },
};
