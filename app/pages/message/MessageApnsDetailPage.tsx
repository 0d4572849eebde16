import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { Header, PageContainer } from '#/components';
import type { Routes } from '#/session/routes';
import { MessageText } from './MessageText';

/** A notification that the phone showed while the app was closed. */
export default function MessageApnsDetailPage({ route }: NativeStackScreenProps<Routes, 'msgApnsDetail'>) {
  const { title, item } = route.params;
  return (
    <PageContainer>
      <Header title={title} />
      <MessageText title={item.subtitle} text={item.body} note={item.ext} />
    </PageContainer>
  );
}
