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
    let isGone = false;
    const leave = () => {
      if (!isGone) listener();
      isGone = true;
    };
    const ends = [
      onVisibility('hidden', leave),
      onVisibility('visible', () => {
        isGone = false;
      }),
    ];
    // A page that is closed or left while it is in front. Some browsers tell both.
    addEventListener('pagehide', leave);
    return () => {
      for (const end of ends) end();
      removeEventListener('pagehide', leave);
    };
  },
};
