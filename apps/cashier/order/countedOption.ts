/** An option as guests and the kitchen read it: "2× Shot espresso". */
export const countedOption = (name: string, times = 1): string => (times > 1 ? `${times}× ${name}` : name);
