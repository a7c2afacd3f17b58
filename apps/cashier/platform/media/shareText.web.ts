/** Most browsers on computers have nobody to share with. */
export const canShareText = (): boolean => typeof navigator.share === 'function';

export async function shareText(text: string, title: string): Promise<'shared' | 'cancelled'> {
  try {
    await navigator.share({ text, title });
    return 'shared';
  } catch (error) {
    if ((error as Error).name === 'AbortError') return 'cancelled';
    throw error;
  }
}
