/*
 * Shows the assistant's web page in a tab and reports its opening and closing to `chatAiBuried`.
 * Each time the tab gets the focus a counter rises, and as the counter is the web view's key, a
 * new view starts and `findPage` works out the address again.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { CommonWebView, Header, PageContainer } from '#/components';
import type { PageTokens } from '#/domain/webPages';
import { chatAiBuried, getChatuiUrl } from '#/flows/assistantCalls';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { analyticsHandlers } from '#/parts/web/pageHandlers';
import { readState } from '#/session/session';

/**
 * If the menus can't be loaded, the address is still built, with an empty list.
 */
async function findPage(tokens: Partial<PageTokens>) {
  const { userId = '', isRealStudent } = readState(({ auth }) => auth.user);
  const answer = await QMApi.queryOneUserDynamicMenuList({ userId, type: isRealStudent ? 2 : 1, outInType: 2 });
  return getChatuiUrl(tokens, { menus: answer?.success ? answer.data : [] });
}

/** The user's own assistant. It restarts whenever its tab is opened. */
export default function HelperPage() {
  // At 0 no web view exists, so nothing loads before the first focus.
  const [visits, setVisits] = useState(0);
  useFocusEffect(
    useCallback(() => {
      setVisits((before) => before + 1);
      chatAiBuried.open();
    }, []),
  );
  // Returns `close` as the cleanup, so it runs when the page is removed, not when the tab loses
  // the focus.
  useEffect(() => chatAiBuried.close, []);
  return (
    <PageContainer>
      <Header title={t('app:containers.sub_page.helper.render.title')} showBackAction={false} />
      {visits > 0 && (
        <CommonWebView
          key={visits}
          address={findPage}
          withTokens="inAddress"
          canBack={false}
          handlers={analyticsHandlers}
        />
      )}
    </PageContainer>
  );
}
