/** Says where a one-time code was sent. */
export function SentTo({ phone, address }: { phone: boolean; address: string | undefined }) {
  return (
    <>
      Vui lòng nhập mã xác thực được gửi đến {phone ? 'số điện thoại' : 'email'} <b>{address}</b>
    </>
  );
}
