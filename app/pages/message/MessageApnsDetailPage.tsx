import { useRoute } from '@react-navigation/native';
import { Header, PageContainer } from '#/components';
import type { Routes } from '#/session/routes';
import { MessageText } from './MessageText';

/** A notification that the phone showed while the app was closed. */
export default function MessageApnsDetailPage() {
  const { title, item } = useRoute().params as Routes['msgApnsDetail'];
  return (
    <PageContainer>
      <Header title={title} />
      <MessageText title={item.subtitle} text={item.body} note={item.ext} />
    </PageContainer>
  );
}
