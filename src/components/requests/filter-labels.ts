/** What stands over the choices that narrow down a list of requests. */
export const filterLabels = {
  whose: ['Requests of', 'တောင်းဆိုသူ'],
  status: ['Status', 'အခြေအနေ'],
  type: ['Type', 'အမျိုးအစား'],
} as const;
