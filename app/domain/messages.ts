/** The number beside the message tab; none without unread messages. */
export const unreadBadge = (count = 0) => (count >= 100 ? '99+' : count > 0 ? count : undefined);
