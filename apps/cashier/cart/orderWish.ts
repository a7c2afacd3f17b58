let isWished = false;

/** Somebody comes to the till to pay: where the menu covers the order, the order is to be opened at once. */
export const wishForOrder = (): void => {
  isWished = true;
};

export function takeOrderWish(): boolean {
  const wish = isWished;
  isWished = false;
  return wish;
}
