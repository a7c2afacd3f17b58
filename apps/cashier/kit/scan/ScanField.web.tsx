import './scannerKeys';

/** Browsers tell of each key, wherever the focus is. */
export const ScanField = () => null;
