export const network = {
  isLinkUp: async (): Promise<boolean> => navigator.onLine !== false,
  subscribe(listener: (linkUp: boolean) => void): () => void {
    const up = () => listener(true);
    const down = () => listener(false);
    addEventListener('online', up);
    addEventListener('offline', down);
    return () => {
      removeEventListener('online', up);
      removeEventListener('offline', down);
    };
  },
};
