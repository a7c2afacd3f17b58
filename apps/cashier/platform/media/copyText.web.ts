export const canCopyText = (): boolean => true;

export async function copyText(text: string): Promise<void> {
  // Only pages that came over https have a clipboard of their own.
  if (navigator.clipboard) return navigator.clipboard.writeText(text);
  const field = document.createElement('textarea');
  field.value = text;
  document.body.append(field);
  field.select();
  const isCopied = document.execCommand('copy');
  field.remove();
  if (!isCopied) throw new Error('The browser refused to copy');
}
