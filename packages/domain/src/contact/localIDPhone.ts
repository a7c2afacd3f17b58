/** "+62812…" as people in Indonesia write it: "0812…". Numbers of other countries stay as they are. */
export const localIDPhone = (phone: string): string => phone.replace(/^\+62/, '0');
