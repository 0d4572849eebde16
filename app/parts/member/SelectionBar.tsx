import type { ReactNode } from 'react';
import { BarButton, BottomBar, BUTTON_TYPE } from '#/components';
import type { MemberSelection } from './useMemberSelection';

/** The buttons below a list while its members are being selected. */
export const SelectionBar = ({ selection, children }: { selection: MemberSelection; children?: ReactNode }) => (
  <BottomBar>
    <BarButton text="取消" ghost type={BUTTON_TYPE.SECONDARY} onPress={selection.stop} />
    {children}
    <BarButton text="移动到" busy={selection.busy || selection.isLoadingAll} onPress={selection.openMove} />
  </BottomBar>
);
