/** A web page inside the app. */
export const WebFrame = ({ address }: { address: string }) => (
  <iframe src={address} title="网页" style={{ flex: 1, width: '100%', border: 0 }} />
);
