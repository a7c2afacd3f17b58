/** No supplier gives more than a tenth off what was just typed: whoever pays less than that still owes the rest. */
export const isDiscount = (price: number, paid: number): boolean => paid < price && paid * 10 >= price * 9;
