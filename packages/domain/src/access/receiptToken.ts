/** Of the token of a receipt: whoever knows it may read that receipt. */
export const RECEIPT_TOKEN_LETTERS = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz';
