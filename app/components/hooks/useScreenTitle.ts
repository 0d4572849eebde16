import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect } from 'react';

/** In a browser, the window or tab is named after the screen. */
export function useScreenTitle(title = '') {
  const navigation = useContext(NavigationContext);
  useEffect(() => {
    if (title.trim()) navigation?.setOptions({ title });
  }, [navigation, title]);
}
