import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';
import { toast_info } from '#/feedback/toast';
import { closeWithDialog } from '#/flows/channel/events';
import { currentScreen } from '#/session/navigation';

/**
 * Closes a screen with a toast once the item that it shows has been deleted. A covered screen waits until it is visible
 * again, since there may be a form above it that is still in use.
 */
export function useCloseWhenDeleted(isDeleted: boolean, itemName: string) {
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!isDeleted || !isFocused) return;
    closeWithDialog(currentScreen().closeWithAbove);
    toast_info(`${itemName}已被删除`);
  }, [isDeleted, isFocused, itemName]);
}
