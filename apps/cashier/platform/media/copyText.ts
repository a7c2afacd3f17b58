/** Phones share instead. */
export const canCopyText = (): boolean => false;

export async function copyText(_text: string): Promise<void> {
  throw new Error('Nothing to copy with');
}
