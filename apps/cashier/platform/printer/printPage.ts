/** Shows a page in the browser's own print dialog. Null where there is none. */
export const printPage: ((html: string) => void) | null = null;
